import { ConfirmModal, type ConfirmModalProps } from '@/components/ConfirmModal';

type LeaveQuestionProps = Pick<ConfirmModalProps, 'visible' | 'onCancel' | 'onConfirm'> &
  Partial<Pick<ConfirmModalProps, 'confirmLabel' | 'loading'>>;

const REQUEST_LEAVE_TITLE = 'Leave without sending?';
const REQUEST_LEAVE_MESSAGE = 'What you added will not be saved.';
const REQUEST_LEAVE = 'Leave';
const REQUEST_KEEP_EDITING = 'Keep editing';

/** Asked before a form closes with something in it that hasn't been sent. */
export const LeaveQuestion = ({
  confirmLabel = REQUEST_LEAVE,
  ...question
}: LeaveQuestionProps) => (
  <ConfirmModal
    cancelLabel={REQUEST_KEEP_EDITING}
    confirmLabel={confirmLabel}
    destructive
    message={REQUEST_LEAVE_MESSAGE}
    title={REQUEST_LEAVE_TITLE}
    {...question}
  />
);
