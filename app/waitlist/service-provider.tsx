export { ServiceProviderComingSoonScreen as default } from '@/areas/waiting-list/ServiceProviderComingSoonScreen';
