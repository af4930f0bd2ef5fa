export { selectionKeyboard } from '@/platform/control-extras';
