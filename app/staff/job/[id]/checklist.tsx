export { StaffJobChecklistScreen as default } from '@/areas/jobs/staff/StaffJobSteps';
