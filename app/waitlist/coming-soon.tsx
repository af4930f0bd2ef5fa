export { CustomerComingSoonScreen as default } from '@/components/waitlist/CustomerComingSoonScreen';
