export { default } from '@/areas/catalogue/provider-profile/ProviderProfileScreen';
