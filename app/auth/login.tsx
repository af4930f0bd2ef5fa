import { AuthEntry } from '@/areas/sign-in/entry/AuthEntry';

export default function LoginScreen() {
  return <AuthEntry mode="login" />;
}
