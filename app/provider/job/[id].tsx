export { ProviderJobDetailScreen as default } from '@/areas/jobs/job/JobDetailScreen';
