export { default } from '@/areas/chat/call/ActiveCallScreen';
