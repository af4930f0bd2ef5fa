export { default } from '@/components/request-status/RequestStatusScreen';
