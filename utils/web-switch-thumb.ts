export { webSwitchThumb } from '@/platform/control-extras';
