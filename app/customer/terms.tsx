export { TermsScreen as default } from '@/areas/legal/terms/TermsScreen';
