export { ServiceProviderComingSoonScreen as default } from '@/components/waitlist/ServiceProviderComingSoonScreen';
