export { PublicProfileScreen as default } from '@/areas/provider-tools/public-profile/PublicProfileScreen';
