export { PublicRequestScreen as default } from '@/areas/requests/public-request/PublicRequestScreen';
