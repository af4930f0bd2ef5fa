export { AreaCheckScreen as default } from '@/components/waitlist/AreaCheckScreen';
