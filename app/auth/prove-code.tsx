export { ProveCodeScreen as default } from '@/components/sign-in/ProveCodeScreen';
