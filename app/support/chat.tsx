export { SupportChatScreen as default } from '@/areas/support/assistant/SupportChatScreen';
