export { default } from '@/areas/support/thread/SupportThreadScreen';
