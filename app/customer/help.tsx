export { HelpScreen as default } from '@/areas/support/help/HelpScreen';
