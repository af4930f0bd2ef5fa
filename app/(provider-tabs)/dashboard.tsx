export { default } from '@/areas/provider-home/ProviderDashboardScreen';
