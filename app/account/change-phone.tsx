import { ContactChangeFlow } from '@/areas/sign-in/contact-change/ContactChangeFlow';

export default function ChangePhoneScreen() {
  return <ContactChangeFlow kind="phone" />;
}
