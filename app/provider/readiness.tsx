export { ProviderReadinessScreen as default } from '@/areas/provider-tools/readiness/ProviderReadinessScreen';
