import { JobChecklistScreen } from '@/areas/jobs/checklist/JobChecklistScreen';
import { JobCompleteScreen } from '@/areas/jobs/finish/JobCompleteScreen';

export const StaffJobChecklistScreen = () => <JobChecklistScreen staffMode />;
export const StaffJobCompleteScreen = () => <JobCompleteScreen staffMode />;
