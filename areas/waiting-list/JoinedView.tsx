import { useRouter } from 'expo-router';

import type { AuthAudience } from '@/areas/frames/AuthAudienceBanner';
import { AuthScreen } from '@/areas/frames/AuthScreen';
import { MyWaitlistLink, RemoveMeLink } from '@/areas/waiting-list/WaitlistLinks';
import { Button } from '@/components/Button';
import { Routes } from '@/constants/routes';
import { useWaitlistFlow } from '@/services/places/waitlist-flow.store';

type JoinedViewProps = {
  title: string;
  subtitle: string;
  isSignedIn: boolean;
  audience: AuthAudience;
  testID: string;
};

/** The end of joining the waiting list. */
export function JoinedView({ isSignedIn, ...frame }: JoinedViewProps) {
  const router = useRouter();
  return (
    <AuthScreen appearance="original-blue" {...frame}>
      <Button
        appearance="original-blue"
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
