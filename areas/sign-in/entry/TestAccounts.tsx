import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { demoLogin, type DemoRole } from '@/areas/sign-in/demo-login.service';
import { signInErrorMessage } from '@/areas/sign-in/sign-in-copy';
import { Button } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { homeRouteForRole } from '@/services/session/post-sign-in-routing.service';

/** The prepared accounts of a demonstration build, one tap each. */
export function TestAccounts({ onError }: { onError: (message: string) => void }) {
  const router = useRouter();
  const [busyRole, setBusyRole] = useState<DemoRole | null>(null);

  const open = async (role: DemoRole) => {
    onError('');
    setBusyRole(role);
    try {
      await demoLogin(role);
      router.replace(homeRouteForRole(role));
    } catch (error) {
      onError(signInErrorMessage(error, "Couldn't open the test account. Try again."));
    }
    setBusyRole(null);
  };

  return (
    <View style={styles.group}>
      <Text style={styles.caption}>Test accounts</Text>
      <Button
        appearance="original-blue"
        title="Try as a customer"
        variant="secondary"
        loading={busyRole === 'customer'}
        disabled={busyRole !== null}
        onPress={() => open('customer')}
      />
      <Button
        appearance="original-blue"
        title="Try as a Service Provider"
        variant="outline"
        loading={busyRole === 'provider'}
        disabled={busyRole !== null}
        onPress={() => open('provider')}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  caption: { ...obType.small, color: obColors.inkMuted, textAlign: 'center' },
});
