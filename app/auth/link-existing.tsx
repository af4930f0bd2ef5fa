export { LinkExistingScreen as default } from '@/areas/sign-in/social/LinkExistingScreen';
