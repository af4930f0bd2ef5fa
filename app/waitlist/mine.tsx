export { MyWaitlistScreen as default } from '@/components/waitlist/MyWaitlistScreen';
