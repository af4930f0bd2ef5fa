import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { Button, type ButtonProps } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** The most of the screen's height that the fields take; the title and the keyboard need the rest. */
const FIELDS_SHARE = 0.75;

type AnswerFormProps = {
  intro: string;
  children: ReactNode;
  isSending: boolean;
  cancel: Pick<ButtonProps, 'title' | 'onPress' | 'accessibilityLabel'>;
  send: Pick<ButtonProps, 'title' | 'busyTitle' | 'onPress' | 'variant' | 'disabled' | 'testID'>;
};

/** What stands in the sheet of an answer to a quote: a sentence, the fields, and the two buttons. */
export function AnswerForm({ intro, children, isSending, cancel, send }: AnswerFormProps) {
  const { height } = useWindowDimensions();
  return (
    <ScrollView
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
      style={[styles.scroll, { maxHeight: height * FIELDS_SHARE }]}
    >
      <Text style={styles.intro}>{intro}</Text>
      {children}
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
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { gap: spacing.md, paddingBottom: spacing.sm, paddingHorizontal: spacing.base },
  intro: { ...obType.meta, color: obColors.inkBody },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  button: { flexGrow: 1 },
});
