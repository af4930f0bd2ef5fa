import { useRouter } from 'expo-router';
import type { StyleProp, ViewStyle } from 'react-native';

import { TextLink } from '@/components/TextLink';
import { WaitlistRoutes } from '@/constants/waitlist-routes';

export function MyWaitlistLink({ style }: { style?: StyleProp<ViewStyle> }) {
  const router = useRouter();
  return (
    <TextLink
      role="link"
      text="See my waiting list"
      onPress={() => router.push(WaitlistRoutes.MINE)}
      style={style}
    />
  );
}

export function RemoveMeLink() {
  const router = useRouter();
  return (
    <TextLink
      role="link"
      text="Remove me from the list"
      onPress={() => router.push(WaitlistRoutes.REMOVE)}
    />
  );
}
