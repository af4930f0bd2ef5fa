export { AccountLayout as default } from '@/components/contact-change/AccountLayout';
