export { ProviderApplicationStatusScreen as default } from '@/areas/onboarding/status/ProviderApplicationStatusScreen';
