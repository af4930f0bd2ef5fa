export { SocialDoneScreen as default } from '@/areas/sign-in/social/SocialDoneScreen';
