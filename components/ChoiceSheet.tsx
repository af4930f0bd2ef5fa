import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { IconButton } from '@/components/IconButton';
import { X } from '@/components/icons';
import { KeyboardAvoidingView } from '@/components/KeyboardAvoidingView';
import { Modal } from '@/components/Modal';
import { borderRadius, colors, spacing, typography } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';
import { useSheetPadding, useWindowInsets } from '@/hooks/useWindowInsets';

type ChoiceSheetProps = {
  visible: boolean;
  title: string;
  /** What a screen reader calls the sheet, where that isn't its title. */
  label?: string;
  onClose: () => void;
  onDismiss?: () => void;
  children?: ReactNode;
  testID?: string;
};

/**
 * The app's panel for a short choice or a small form: from the bottom edge on a phone, a centred dialog on a wider window.
 * It never hides itself: the caller owns `visible`.
 */
export function ChoiceSheet({
  visible,
  title,
  label = title,
  onClose,
  onDismiss,
  children,
  testID,
}: ChoiceSheetProps) {
  const { isPhone } = useResponsive();
  const { top } = useWindowInsets();
  const bottomPadding = useSheetPadding(spacing.sm);
  const close = () => onClose();

  return (
    <Modal
      animationType="fade"
      aria-label={label}
      navigationBarTranslucent
      onDismiss={onDismiss}
      onRequestClose={close}
      statusBarTranslucent
      transparent
      visible={visible}
    >
      <KeyboardAvoidingView style={styles.scrim}>
        <View style={[styles.window, isPhone ? { paddingTop: top } : styles.wideWindow]}>
          {/* Not a button: the Close control is the one that a screen reader and a keyboard reach. */}
          <View
            aria-hidden
            onResponderRelease={close}
            onStartShouldSetResponder={() => true}
            style={StyleSheet.absoluteFill}
            testID={testID && `${testID}-scrim`}
          />
          <View
            accessibilityViewIsModal
            style={[
              styles.panel,
              isPhone ? [styles.sheet, { paddingBottom: bottomPadding }] : styles.dialog,
            ]}
            testID={testID}
          >
            <View style={styles.header}>
              <Text accessibilityRole="header" numberOfLines={2} style={styles.title}>
                {title}
              </Text>
              <IconButton color={colors.text} icon={X} label="Close" onPress={close} size={24} />
            </View>
            {children}
          </View>
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const AFTER_SHEET_CLOSE = {
  /** Runs the next step at once: the next screen may open over a sheet that is still fading. */
  runAfterClose: (action: () => void): void => action(),
  onDismiss: (): void => {},
};

/** One way to go on from a sheet: hide it first, then hand the next step to `runAfterClose`. */
export const useAfterSheetClose = () => AFTER_SHEET_CLOSE;

const styles = StyleSheet.create({
  scrim: { backgroundColor: colors.scrim, flex: 1 },
  window: { flex: 1, justifyContent: 'flex-end' },
  wideWindow: { alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  panel: { backgroundColor: colors.surface, flexShrink: 1, width: '100%' },
  sheet: {
    borderTopLeftRadius: borderRadius.sheet,
    borderTopRightRadius: borderRadius.sheet,
    paddingTop: spacing.xs,
  },
  dialog: { borderRadius: borderRadius.sheet, maxWidth: 480, paddingVertical: spacing.sm },
  header: {
    alignItems: 'center',
    flexDirection: 'row',
    minHeight: 52,
    paddingLeft: spacing.base,
    paddingRight: spacing.xs,
    paddingVertical: spacing.xs,
  },
  title: { ...typography.title, color: colors.text, flex: 1 },
});
