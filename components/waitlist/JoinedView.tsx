import { useRouter } from 'expo-router';

import { AuthScreen } from '@/components/AuthScreen';
import type { AuthAudience } from '@/components/AuthAudienceBanner';
import { Button } from '@/components/Button';
import { MyWaitlistLink, RemoveMeLink } from '@/components/waitlist/WaitlistLinks';
import { Routes } from '@/constants/routes';
import { useWaitlistFlow } from '@/stores/waitlist-flow.store';

type JoinedViewProps = {
  title: string;
  subtitle: string;
  isSignedIn: boolean;
  audience: AuthAudience;
  flatBrand?: boolean;
  testID: string;
};

/** The end of joining the waiting list. */
export function JoinedView({ isSignedIn, ...frame }: JoinedViewProps) {
  const router = useRouter();
  return (
    <AuthScreen {...frame}>
      <Button
        title="Done"
        onPress={() => {
          useWaitlistFlow.getState().clear();
          router.replace(Routes.ROOT);
        }}
      />
      {isSignedIn ? <MyWaitlistLink /> : null}
      <RemoveMeLink />
    </AuthScreen>
  );
}
