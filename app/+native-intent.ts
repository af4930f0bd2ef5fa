export { redirectSystemPath } from '@/areas/shell/root-layout/first-address';
