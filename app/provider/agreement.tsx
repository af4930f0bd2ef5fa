export { MyAgreementScreen as default } from '@/areas/legal/agreement/MyAgreementScreen';
