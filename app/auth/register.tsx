import { AuthEntry } from '@/components/sign-in/AuthEntry';

export default function RegisterScreen() {
  return <AuthEntry mode="register" />;
}
