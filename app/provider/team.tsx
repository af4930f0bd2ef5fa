export { ProviderTeamScreen as default } from '@/areas/provider-tools/team/ProviderTeamScreen';
