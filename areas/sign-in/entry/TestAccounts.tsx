import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { demoLogin, type DemoRole } from '@/areas/sign-in/demo-login.service';
import { useSignInPress } from '@/areas/sign-in/useSignInPress';
import { Button } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { homeRouteForRole } from '@/services/session/post-sign-in-routing.service';

/** The prepared accounts of a demonstration build, one tap each. */
export function TestAccounts({ onError }: { onError: (message: string) => void }) {
  const router = useRouter();
  const opening = useSignInPress({
    what: 'test account',
    async send(role: DemoRole) {
      await demoLogin(role);
      router.replace(homeRouteForRole(role));
    },
    failed: "Couldn't open the test account. Try again.",
    tell: onError,
  });

  const open = (role: DemoRole) => {
    onError('');
    opening.press(role);
  };

  return (
    <View style={styles.group}>
      <Text style={styles.caption}>Test accounts</Text>
      <Button
        appearance="original-blue"
        title="Try as a customer"
        variant="secondary"
        loading={opening.sending === 'customer'}
        disabled={opening.isBusy}
        onPress={() => open('customer')}
      />
      <Button
        appearance="original-blue"
        title="Try as a Service Provider"
        variant="outline"
        loading={opening.sending === 'provider'}
        disabled={opening.isBusy}
        onPress={() => open('provider')}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  caption: { ...obType.small, color: obColors.inkMuted, textAlign: 'center' },
});
