export { ProviderSettingsScreen as default } from '@/areas/provider-tools/settings/ProviderSettingsScreen';
