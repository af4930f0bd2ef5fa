import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Modal } from '@/components/Modal';
import {
  borderRadius,
  colors,
  elevation,
  layout,
  spacing,
  typography,
} from '@/components/theme/tokens';
import type { AlertButton } from '@/platform/alerts';
import { useWebAlertStore } from '@/stores/web-alert.store';

/** Cancel stands left of the main action, or below all others when the buttons are stacked. */
function orderAlertButtons(buttons: readonly AlertButton[], stacked = false): AlertButton[] {
  const cancel = buttons.filter((button) => button.style === 'cancel');
  const others = buttons.filter((button) => button.style !== 'cancel');
  return stacked ? [...others, ...cancel] : [...cancel, ...others];
}

const SIDE_BY_SIDE_MAX = 2;

/** Draws the app's alerts where the system has no dialog of its own. */
export function AlertHost() {
  const { visible, title, message, buttons, hide } = useWebAlertStore();
  const cancel = buttons.find((button) => button.style === 'cancel');
  const stacked = buttons.length > SIDE_BY_SIDE_MAX;

  const press = (button: AlertButton) => {
    hide();
    // After the dialog has closed: the action may open the next one.
    setTimeout(() => button.onPress?.(), 0);
  };

  // Of two dialogs a browser shows the one on top that came last: an alert may be asked for by a sheet.
  if (!visible) return null;
  return (
    <Modal
      aria-label={title}
      transparent
      animationType="fade"
      visible
      onRequestClose={() => (cancel ? press(cancel) : hide())}
      accessibilityViewIsModal
    >
      <View style={styles.screen}>
        <Pressable
          style={styles.scrim}
          onPress={() => cancel && press(cancel)}
          accessible={false}
          importantForAccessibility="no"
          testID="alert-scrim"
        />
        <View style={styles.card} testID="alert-card">
          {title ? (
            <Text accessibilityRole="header" style={styles.title}>
              {title}
            </Text>
          ) : null}
          {message ? <Text style={styles.message}>{message}</Text> : null}
          <View style={stacked ? styles.stack : styles.row}>
            {orderAlertButtons(buttons, stacked).map((button, index) => (
              <Pressable
                key={`${index}-${button.text}`}
                accessibilityRole="button"
                accessibilityLabel={button.text}
                onPress={() => press(button)}
                style={({ pressed }) => [
                  styles.button,
                  !stacked && styles.sideBySide,
                  button.style === 'cancel' && styles.cancel,
                  button.style === 'destructive' && styles.destructive,
                  pressed && styles.pressed,
                ]}
              >
                <Text style={[styles.buttonText, button.style === 'cancel' && styles.cancelText]}>
                  {button.text}
                </Text>
              </Pressable>
            ))}
          </View>
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: colors.scrim },
  card: {
    ...elevation.raised,
    width: '100%',
    maxWidth: layout.dialogWidth.desktop,
    padding: spacing.lg,
    gap: spacing.sm,
    borderRadius: borderRadius.sheet,
    backgroundColor: colors.surface,
  },
  title: { ...typography.dialogTitle, color: colors.text },
  message: { ...typography.body, color: colors.textSecondary },
  // Wraps upward: on a narrow card the main action stands above "Cancel".
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap-reverse',
    justifyContent: 'flex-end',
    gap: spacing.sm,
    marginTop: spacing.base,
  },
  stack: { gap: spacing.sm, marginTop: spacing.base },
  button: {
    minHeight: layout.minTarget,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.sm,
    borderRadius: borderRadius.full,
    backgroundColor: colors.primary,
  },
  sideBySide: { flexGrow: 1, flexShrink: 1, flexBasis: 140, minWidth: 96 },
  cancel: { backgroundColor: colors.wash },
  destructive: { backgroundColor: colors.danger },
  pressed: { opacity: 0.85 },
  buttonText: { ...typography.button, color: colors.white, textAlign: 'center' },
  cancelText: { color: colors.text },
});
