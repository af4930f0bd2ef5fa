export { ProviderJobsScreen as default } from '@/areas/jobs/job-list/ProviderJobsScreen';
