export { ProveScreen as default } from '@/components/sign-in/ProveScreen';
