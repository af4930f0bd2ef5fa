export { MyWaitlistScreen as default } from '@/areas/waiting-list/MyWaitlistScreen';
