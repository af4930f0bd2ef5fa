export { ProviderClientsScreen as default } from '@/areas/provider-tools/clients/ProviderClientsScreen';
