export { ClientDetailScreen as default } from '@/areas/provider-tools/clients/ClientDetailScreen';
