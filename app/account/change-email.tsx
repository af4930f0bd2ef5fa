import { ContactChangeFlow } from '@/components/ContactChangeFlow';

export default function ChangeEmailScreen() {
  return <ContactChangeFlow kind="email" />;
}
