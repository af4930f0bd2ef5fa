import { Pressable, StyleSheet, Text, View } from 'react-native';

import { borderRadius, colors, spacing, typography } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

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
          <Pressable
            key={tab}
            testID={`auth-method-tab-${tab}`}
            accessibilityRole="button"
            aria-disabled={disabled}
            aria-selected={selected}
            disabled={disabled}
            onPress={() => onSelect(tab)}
            style={({ pressed }) => [
              styles.pill,
              selected && styles.selected,
              (pressed || disabled) && styles.faded,
            ]}
          >
            <Text style={[styles.label, selected && styles.selectedLabel]}>{LABELS[tab]}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  pill: {
    flexGrow: 1,
    minHeight: MIN_TOUCH_TARGET,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    borderRadius: borderRadius.full,
    borderWidth: 1,
    borderColor: colors.outline,
    backgroundColor: colors.surface,
  },
  selected: { borderColor: colors.action, backgroundColor: colors.actionSoft },
  faded: { opacity: 0.6 },
  label: { ...typography.label, color: colors.textSecondary },
  selectedLabel: { fontWeight: '600', color: colors.action },
});
