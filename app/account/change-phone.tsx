import { ContactChangeFlow } from '@/components/ContactChangeFlow';

export default function ChangePhoneScreen() {
  return <ContactChangeFlow kind="phone" />;
}
