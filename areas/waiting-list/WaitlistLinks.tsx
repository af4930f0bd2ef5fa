import { useRouter } from 'expo-router';
import type { StyleProp, ViewStyle } from 'react-native';

import { WaitlistRoutes } from '@/areas/places/waitlist-routes';
import { TextLink } from '@/components/TextLink';

export function MyWaitlistLink({ style }: { style?: StyleProp<ViewStyle> }) {
  const router = useRouter();
  return (
    <TextLink
      appearance="original-blue"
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
      appearance="original-blue"
      role="link"
      text="Remove me from the list"
      onPress={() => router.push(WaitlistRoutes.REMOVE)}
    />
  );
}
