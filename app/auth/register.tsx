import { AuthEntry } from '@/areas/sign-in/entry/AuthEntry';

export default function RegisterScreen() {
  return <AuthEntry mode="register" />;
}
