export { WaitlistRemoveScreen as default } from '@/components/waitlist/WaitlistRemoveScreen';
