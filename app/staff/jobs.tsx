export { StaffJobsScreen as default } from '@/areas/jobs/staff/StaffJobsScreen';
