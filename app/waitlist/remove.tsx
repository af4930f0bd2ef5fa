export { WaitlistRemoveScreen as default } from '@/areas/waiting-list/WaitlistRemoveScreen';
