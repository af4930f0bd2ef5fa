import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ReviewForm, ReviewForms } from '@/areas/provider-tools/reviews/useReviewForms';
import { Button } from '@/components/Button';
import { Input } from '@/components/Input';
import { spacing } from '@/components/theme/tokens';

const REPLY_LENGTH = { least: 20, most: 500 };
const REASON_LENGTH = { least: 3, most: 200 };

type ReplyFormProps = { form: ReviewForm; reply: ReviewForms['reply']; onWriting: () => void };

export function ReplyForm({ form, reply, onWriting }: ReplyFormProps) {
  const { least, most } = REPLY_LENGTH;
  const { length } = form.text.trim();
  return (
    <Form canSend={length >= least} form={form} kind={reply} sendTitle="Post reply">
      <Input
        appearance="original-blue"
        editable={!reply.isLocked}
        hint={`Customers see your reply. At least ${least} characters. ${length}/${most}`}
        label="Your reply"
        maxLength={most}
        multiline
        numberOfLines={3}
        onChangeText={reply.write}
        onFocus={onWriting}
        testID="reply-input"
        value={form.text}
      />
    </Form>
  );
}

type ReportFormProps = { form: ReviewForm; report: ReviewForms['report'] };

export function ReportForm({ form, report }: ReportFormProps) {
  return (
    <Form
      canSend={form.text.trim().length >= REASON_LENGTH.least}
      form={form}
      kind={report}
      sendTitle="Send report"
    >
      <Input
        appearance="original-blue"
        editable={!report.isLocked}
        label="Why are you reporting this review?"
        maxLength={REASON_LENGTH.most}
        onChangeText={report.write}
        testID="provider-report-reason-input"
        value={form.text}
      />
    </Form>
  );
}

type FormProps = {
  form: ReviewForm;
  kind: ReviewForms['reply' | 'report'];
  canSend: boolean;
  sendTitle: string;
  children: ReactNode;
};

function Form({ form, kind, canSend, sendTitle, children }: FormProps) {
  return (
    <View>
      {children}
      <View style={styles.actions}>
        <Button
          appearance="original-blue"
          disabled={kind.isSending}
          fullWidth={false}
          onPress={() => kind.close(form)}
          style={styles.action}
          title="Cancel"
          variant="secondary"
        />
        <Button
          appearance="original-blue"
          disabled={!canSend}
          fullWidth={false}
          loading={kind.isSending}
          onPress={() => kind.send(form)}
          style={styles.action}
          title={sendTitle}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Side by side as long as the words have room.
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  action: { flexGrow: 1 },
});
