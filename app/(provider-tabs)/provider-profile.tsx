export { ProviderProfileScreen as default } from '@/areas/provider-tools/profile/ProviderProfileScreen';
