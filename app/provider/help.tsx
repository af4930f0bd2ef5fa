export { ProviderHelpScreen as default } from '@/areas/support/help/ProviderHelpScreen';
