export { default } from '@/areas/chat/customer/ChatScreen';
