import { ScreenStack } from '@/components/ScreenStack';

export default function AccountLayout() {
  return <ScreenStack />;
}
