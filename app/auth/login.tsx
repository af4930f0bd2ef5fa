import { AuthEntry } from '@/components/sign-in/AuthEntry';

export default function LoginScreen() {
  return <AuthEntry mode="login" />;
}
