export { CertificationsScreen as default } from '@/areas/provider-tools/certifications/CertificationsScreen';
