export { default } from '@/areas/chat/provider/ProviderChatScreen';
