import { useQueryClient } from '@tanstack/react-query';

import { ConfirmModal } from '@/components/ConfirmModal';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import { remindersChanged } from '@/services/provider/provider-tools.cache';
import { deleteReminder } from '@/services/provider/provider-tools.service';
import type { FollowUpReminder } from '@/services/provider/provider-tools.types';
import { showToast } from '@/services/toast.service';

type DeleteReminderProps = { reminder: FollowUpReminder; onClose: () => void };

/** Asks before a reminder goes. After a failure the question stays, to say yes again or no. */
export function DeleteReminder({ reminder: { id, title }, onClose }: DeleteReminderProps) {
  const queryClient = useQueryClient();
  const deleting = useOneAtATime();

  async function remove() {
    try {
      await deleteReminder(id);
      void remindersChanged(queryClient, (reminders) => reminders.filter((one) => one.id !== id));
      onClose();
    } catch (error) {
      showToast(getErrorMessage(error, 'Could not delete the reminder.'), 'error');
      void remindersChanged(queryClient);
    }
  }

  return (
    <ConfirmModal
      confirmLabel="Delete"
      destructive
      loading={deleting.isBusy}
      message={`Delete “${title}”? This cannot be undone.`}
      onCancel={onClose}
      onConfirm={() => void deleting.run(remove)}
      title="Delete reminder?"
      visible
    />
  );
}
