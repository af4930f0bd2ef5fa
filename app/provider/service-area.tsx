export { ProviderServiceAreaScreen as default } from '@/areas/provider-tools/service-area/ProviderServiceAreaScreen';
