export { SafetyAndSupportScreen as default } from '@/areas/support/help/SafetyAndSupportScreen';
