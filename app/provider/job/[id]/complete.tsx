export { JobCompleteScreen as default } from '@/areas/jobs/finish/JobCompleteScreen';
