export { DocumentsScreen as default } from '@/areas/onboarding/documents/DocumentsScreen';
