import {
  REQUEST_KEEP_EDITING,
  REQUEST_LEAVE,
  REQUEST_LEAVE_MESSAGE,
  REQUEST_LEAVE_TITLE,
} from '@/areas/requests/request-copy';
import { ConfirmModal } from '@/components/ConfirmModal';
import type { useUnsentForm } from '@/hooks/useUnsentForm';

/** Asked before a form closes that is kept nowhere. */
export const LeaveQuestion = (question: ReturnType<typeof useUnsentForm>['question']) => (
  <ConfirmModal
    {...question}
    cancelLabel={REQUEST_KEEP_EDITING}
    confirmLabel={REQUEST_LEAVE}
    destructive
    message={REQUEST_LEAVE_MESSAGE}
    title={REQUEST_LEAVE_TITLE}
  />
);
