import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { Button } from '@/components/Button';
import { ChoiceSheet, useAfterSheetClose } from '@/components/ChoiceSheet';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { isConsentPending, type WaitlistFormConfig } from '@/services/places/waitlist.service';

export const PRIVACY_NOTICE_TITLE = 'How we use your details';

type PrivacyNoticeSheetProps = {
  notice: NonNullable<WaitlistFormConfig['privacyNotice']>;
  visible: boolean;
  onClose: () => void;
  /** Opens the whole policy. */
  onReadPolicy?: () => void;
};

export function PrivacyNoticeSheet(props: PrivacyNoticeSheetProps) {
  const { notice, visible, onClose, onReadPolicy } = props;
  const { height } = useWindowDimensions();
  const { runAfterClose, onDismiss } = useAfterSheetClose();
  return (
    <ChoiceSheet
      onClose={onClose}
      onDismiss={onDismiss}
      testID="waitlist-privacy-notice"
      title={PRIVACY_NOTICE_TITLE}
      visible={visible}
    >
      <ScrollView
        contentContainerStyle={styles.content}
        style={[styles.notice, { maxHeight: height * 0.55 }]}
      >
        <Text style={styles.text}>{notice.body}</Text>
        {isConsentPending(notice) ? (
          <Text style={styles.pending}>This notice is waiting for our lawyer&apos;s approval.</Text>
        ) : null}
      </ScrollView>
      {onReadPolicy ? (
        <View style={styles.action}>
          <Button
            appearance="original-blue"
            title="Read the full Privacy Policy"
            size="sm"
            variant="ghost"
            onPress={() => {
              onClose();
              runAfterClose(onReadPolicy);
            }}
          />
        </View>
      ) : null}
    </ChoiceSheet>
  );
}

const styles = StyleSheet.create({
  notice: { flexGrow: 0 },
  content: { gap: spacing.md, paddingBottom: spacing.base, paddingHorizontal: spacing.base },
  text: { ...obType.body, color: obColors.ink },
  pending: { ...obType.meta, color: obColors.inkBody },
  action: { paddingHorizontal: spacing.base },
});
