import type { ReactNode } from 'react';
import { View } from 'react-native';

import { FormButtons } from '@/components/FormButtons';
import type { ReviewForm, ReviewForms } from '@/areas/provider-tools/reviews/useReviewForms';
import { Input } from '@/components/Input';

const REPLY_LENGTH = { least: 20, most: 500 };
const REASON_LENGTH = { least: 3, most: 200 };

type ReplyFormProps = { form: ReviewForm; reply: ReviewForms['reply']; onWriting: () => void };

export function ReplyForm({ form, reply, onWriting }: ReplyFormProps) {
  const { least, most } = REPLY_LENGTH;
  const { length } = form.text.trim();
  return (
    <Form canSend={length >= least} kind={reply} sendTitle="Post reply">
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
  kind: ReviewForms['reply' | 'report'];
  canSend: boolean;
  sendTitle: string;
  children: ReactNode;
};

function Form({ kind, canSend, sendTitle, children }: FormProps) {
  return (
    <View>
      {children}
      <FormButtons
        disabled={!canSend}
        isCancelOff={kind.isSending}
        loading={kind.isSending}
        onCancel={kind.close}
        onPress={kind.send}
        title={sendTitle}
      />
    </View>
  );
}
