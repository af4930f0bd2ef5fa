export { JobChecklistScreen as default } from '@/areas/jobs/checklist/JobChecklistScreen';
