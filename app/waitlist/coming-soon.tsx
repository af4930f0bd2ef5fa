export { CustomerComingSoonScreen as default } from '@/areas/waiting-list/CustomerComingSoonScreen';
