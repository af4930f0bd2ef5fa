export { ProviderStandardsScreen as default } from '@/areas/provider-tools/level/ProviderStandardsScreen';
