export { AuthLayout as default } from '@/components/sign-in/AuthLayout';
