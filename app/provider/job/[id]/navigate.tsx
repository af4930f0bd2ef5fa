export { NavigateToJobScreen as default } from '@/areas/jobs/directions/NavigateToJobScreen';
