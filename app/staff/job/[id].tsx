export { StaffJobDetailScreen as default } from '@/areas/jobs/staff/StaffJobDetailScreen';
