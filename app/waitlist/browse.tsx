export { WaitlistBrowseScreen as default } from '@/areas/waiting-list/WaitlistBrowseScreen';
