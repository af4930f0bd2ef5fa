export { JobRequestScreen as default } from '@/components/job-request/JobRequestScreen';
