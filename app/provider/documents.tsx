export { ProviderDocumentsScreen as default } from '@/areas/provider-tools/documents/ProviderDocumentsScreen';
