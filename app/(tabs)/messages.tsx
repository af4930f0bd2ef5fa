export { default } from '@/areas/chat/inbox/CustomerMessagesScreen';
