import type { ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { Button, type ButtonProps } from '@/components/Button';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** The most of the screen's height that the fields take; the title, the buttons and the keyboard need the rest. */
const FIELDS_SHARE = 0.6;

type AnswerFormProps = {
  intro: string;
  children: ReactNode;
  isSending: boolean;
  cancel: Pick<ButtonProps, 'title' | 'onPress' | 'accessibilityLabel'>;
  send: Pick<ButtonProps, 'title' | 'busyTitle' | 'onPress' | 'variant' | 'disabled' | 'testID'>;
};

/** What stands in the sheet of a short answer: a sentence, the fields, and the two buttons. */
export function AnswerForm({ intro, children, isSending, cancel, send }: AnswerFormProps) {
  const { height } = useWindowDimensions();
  return (
    <View style={styles.form}>
      <RevealingScrollView
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
        style={[styles.scroll, { maxHeight: height * FIELDS_SHARE }]}
      >
        <View style={styles.fields}>
          <Text style={styles.intro}>{intro}</Text>
          {children}
        </View>
      </RevealingScrollView>
      <View style={styles.buttons}>
        <Button
          {...cancel}
          appearance="original-blue"
          disabled={isSending}
          fullWidth={false}
          style={styles.button}
          variant="outline"
        />
        <Button
          {...send}
          appearance="original-blue"
          fullWidth={false}
          loading={isSending}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { flexShrink: 1 },
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { paddingBottom: spacing.sm, paddingHorizontal: spacing.base },
  fields: { gap: spacing.md },
  intro: { ...obType.meta, color: obColors.inkBody },
  // In sight however long the fields are.
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.md,
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.sm,
  },
  button: { flexGrow: 1 },
});
