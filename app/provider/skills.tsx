export { ProviderSkillsScreen as default } from '@/areas/provider-tools/services/ProviderSkillsScreen';
