export { TierProgressionScreen as default } from '@/areas/provider-tools/level/TierProgressionScreen';
