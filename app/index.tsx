export { StartScreen as default } from '@/components/StartScreen';
