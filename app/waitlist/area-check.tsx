export { AreaCheckScreen as default } from '@/areas/waiting-list/AreaCheckScreen';
