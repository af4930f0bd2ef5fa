export { ProveCodeScreen as default } from '@/areas/sign-in/password/ProveCodeScreen';
