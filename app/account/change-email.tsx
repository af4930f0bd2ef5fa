import { ContactChangeFlow } from '@/areas/sign-in/contact-change/ContactChangeFlow';

export default function ChangeEmailScreen() {
  return <ContactChangeFlow kind="email" />;
}
