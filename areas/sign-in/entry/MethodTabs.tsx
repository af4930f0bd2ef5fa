import { StyleSheet, View } from 'react-native';

import { Chip } from '@/components/Chip';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

export type MethodTab = 'password' | 'phone' | 'email';

const LABELS: Record<MethodTab, string> = {
  password: 'Password',
  phone: 'Phone code',
  email: 'Email code',
};

type MethodTabsProps = {
  hasPassword: boolean;
  active: MethodTab;
  disabled: boolean;
  onSelect: (tab: MethodTab) => void;
};

/** The ways to sign in, as pills. */
export function MethodTabs({ hasPassword, active, disabled, onSelect }: MethodTabsProps) {
  const tabs: MethodTab[] = hasPassword ? ['password', 'phone', 'email'] : ['phone', 'email'];
  return (
    <View testID="auth-method-tabs" style={styles.row}>
      {tabs.map((tab) => {
        const selected = tab === active;
        return (
          <Chip
            appearance="original-blue"
            key={tab}
            chosenLook="tinted"
            disabled={disabled}
            isChosen={selected}
            label={LABELS[tab]}
            onPress={() => onSelect(tab)}
            paddingHorizontal={spacing.md}
            role="button"
            style={[styles.pill, disabled && styles.faded]}
            testID={`auth-method-tab-${tab}`}
            textStyle={!selected && styles.label}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  pill: { flexGrow: 1 },
  faded: { opacity: 0.6 },
  label: { color: obColors.inkBody },
});
