export { ProviderPhotosScreen as default } from '@/areas/jobs/photos/ProviderPhotosScreen';
