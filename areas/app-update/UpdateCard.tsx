import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Modal } from '@/components/Modal';
import { borderRadius, colors, elevation, spacing } from '@/components/theme/tokens';

const CARD_MAX_WIDTH = 480;

type UpdateCardProps = {
  body: ReactNode;
  /** Buttons below the text; they stay in sight while it scrolls. */
  actions?: ReactNode;
  /** Android's back action; left out where the card must stay. */
  onBack?: () => void;
};

/** A card over the whole app. */
export function UpdateCard({ body, actions, onBack }: UpdateCardProps) {
  const insets = useSafeAreaInsets();
  return (
    <Modal
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onBack}
    >
      <View style={[styles.backdrop, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
        <View
          style={styles.card}
          accessibilityRole="alert"
          accessibilityViewIsModal
          testID="app-update-card"
        >
          <ScrollView
            style={styles.scroll}
            contentContainerStyle={styles.body}
            testID="app-update-scroll"
          >
            {body}
          </ScrollView>
          {actions ? (
            <ScrollView
              style={styles.actionsScroll}
              contentContainerStyle={styles.actions}
              testID="app-update-actions"
            >
              {actions}
            </ScrollView>
          ) : null}
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.base,
    backgroundColor: colors.scrim,
  },
  card: {
    ...elevation.raised,
    width: '100%',
    maxWidth: CARD_MAX_WIDTH,
    maxHeight: '90%',
    padding: spacing.lg,
    gap: spacing.base,
    borderRadius: borderRadius.lg,
    backgroundColor: colors.surface,
  },
  // The buttons give way only once there would be no text left: with the largest letters they fill a small phone.
  scroll: { flexGrow: 0, flexShrink: 1000, minHeight: 80 },
  actionsScroll: { flexGrow: 0, flexShrink: 1 },
  body: { gap: spacing.md },
  actions: { gap: spacing.sm },
});
