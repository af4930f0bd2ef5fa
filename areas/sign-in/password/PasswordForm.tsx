import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { spacing } from '@/components/theme/tokens';

type PasswordFormProps = {
  testID?: string;
  /** For a browser's own form submission. The phone submits through the button and the keyboard's key. */
  onSubmit?: () => void;
  children: ReactNode;
};

/** The fields of a password form, as one group. */
export function PasswordForm({ testID, children }: PasswordFormProps) {
  return (
    <View testID={testID} style={styles.group}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ group: { gap: spacing.base } });
