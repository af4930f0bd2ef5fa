export { JobRequestScreen as default } from '@/areas/requests/job-request/JobRequestScreen';
