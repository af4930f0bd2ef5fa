export { PublicRequestScreen as default } from '@/components/public-request/PublicRequestScreen';
