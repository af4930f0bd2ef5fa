export { NotFoundScreen as default } from '@/areas/shell/NotFoundScreen';
