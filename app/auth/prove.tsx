export { ProveScreen as default } from '@/areas/sign-in/password/ProveScreen';
