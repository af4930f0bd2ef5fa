export { ProviderDashboardScreen as default } from '@/areas/provider-home/ProviderDashboardScreen';
