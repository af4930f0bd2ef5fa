export { default } from '@/areas/chat/inbox/ProviderMessagesScreen';
