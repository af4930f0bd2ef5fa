export { ProviderDataRightsScreen as default } from '@/areas/legal/data-rights/DataRightsScreen';
