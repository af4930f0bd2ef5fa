import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Button } from '@/components/ui';
import { signInErrorMessage } from '@/constants/sign-in-copy';
import { demoLogin, type DemoRole } from '@/services/demo-login.service';
import { homeRouteForRole } from '@/services/post-sign-in-routing.service';
import { colors, spacing, typography } from '@/theme/tokens';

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
        title="Try as a customer"
        variant="secondary"
        loading={busyRole === 'customer'}
        disabled={busyRole !== null}
        onPress={() => open('customer')}
      />
      <Button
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
  caption: { ...typography.caption, color: colors.textTertiary, textAlign: 'center' },
});
