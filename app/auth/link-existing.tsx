export { LinkExistingScreen as default } from '@/components/sign-in/LinkExistingScreen';
