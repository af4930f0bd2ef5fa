export { ManageServicesScreen as default } from '@/areas/provider-tools/services/ManageServicesScreen';
