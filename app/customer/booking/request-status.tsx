export { default } from '@/areas/requests/request-status/RequestStatusScreen';
