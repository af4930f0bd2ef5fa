export { default } from '@/areas/support/inbox/SupportInboxScreen';
