export { WaitlistBrowseScreen as default } from '@/components/waitlist/WaitlistBrowseScreen';
