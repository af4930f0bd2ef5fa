import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { Modal } from '@/components/Modal';

type MenuOverlayProps = {
  /** What a screen reader calls the menu. */
  label: string;
  closeLabel: string;
  onClose: () => void;
  animation: 'none' | 'fade';
  children: ReactNode;
  testID?: string;
  scrimTestID: string;
};

/** Covers the whole screen, status bar included. A touch beside the menu, or the back button, closes it. */
export function MenuOverlay({
  label,
  closeLabel,
  onClose,
  animation,
  children,
  testID,
  scrimTestID,
}: MenuOverlayProps) {
  return (
    <Modal
      animationType={animation}
      aria-label={label}
      navigationBarTranslucent
      onRequestClose={onClose}
      statusBarTranslucent
      transparent
    >
      <View style={styles.root} testID={testID}>
        <Pressable
          accessibilityLabel={closeLabel}
          accessibilityRole="button"
          onPress={onClose}
          style={[StyleSheet.absoluteFill, styles.scrim]}
          testID={scrimTestID}
        />
        {children}
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  root: { flex: 1 },
  scrim: { backgroundColor: 'rgba(23, 38, 56, 0.45)' },
});
