export { SocialDoneScreen as default } from '@/components/sign-in/SocialDoneScreen';
