export { default } from '@/components/provider-profile/ProviderProfileScreen';
