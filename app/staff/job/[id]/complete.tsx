export { StaffJobCompleteScreen as default } from '@/areas/jobs/staff/StaffJobSteps';
