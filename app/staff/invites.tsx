export { StaffInvitesScreen as default } from '@/areas/jobs/staff/StaffInvitesScreen';
