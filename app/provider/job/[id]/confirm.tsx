export { ProviderJobConfirmScreen as default } from '@/areas/jobs/confirm/ProviderJobConfirmScreen';
