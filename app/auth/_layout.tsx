export { AuthLayout as default } from '@/areas/sign-in/entry/AuthLayout';
