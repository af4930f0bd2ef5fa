export { ScreenStack as default } from '@/components/ScreenStack';
