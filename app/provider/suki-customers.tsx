export { ProviderSukiCustomersScreen as default } from '@/areas/provider-tools/suki-customers/ProviderSukiCustomersScreen';
