import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { Modal } from '@/components/Modal';
import { obColors, obSize } from '@/components/theme/original-blue';
import { borderRadius, spacing } from '@/components/theme/tokens';
import { useWindowInsets } from '@/hooks/useWindowInsets';

type ChatSheetProps = {
  visible: boolean;
  onClose: () => void;
  /** What a screen reader calls it. */
  label: string;
  children?: ReactNode;
};

/** A panel from the bottom edge, over the conversation. It has no title of its own. */
export function ChatSheet({ visible, onClose, label, children }: ChatSheetProps) {
  const { bottom } = useWindowInsets();
  return (
    <Modal
      animationType="fade"
      aria-label={label}
      navigationBarTranslucent
      onRequestClose={onClose}
      statusBarTranslucent
      transparent
      visible={visible}
    >
      <View style={styles.scrim}>
        <Pressable
          accessibilityLabel="Close"
          accessibilityRole="button"
          onPress={onClose}
          style={StyleSheet.absoluteFill}
        />
        <View
          accessibilityLabel={label}
          accessibilityViewIsModal
          style={[styles.sheet, { paddingBottom: bottom + spacing.sm }]}
        >
          {children}
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  scrim: { backgroundColor: obColors.scrim, flex: 1, justifyContent: 'flex-end' },
  sheet: {
    alignSelf: 'center',
    backgroundColor: obColors.surface,
    borderTopLeftRadius: borderRadius.sheet,
    borderTopRightRadius: borderRadius.sheet,
    maxHeight: '80%',
    maxWidth: 560,
    paddingHorizontal: obSize.gutter,
    paddingTop: spacing.sm,
    width: '100%',
  },
});
