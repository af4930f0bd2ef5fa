import { useQueryClient } from '@tanstack/react-query';

import { ConfirmModal } from '@/components/ConfirmModal';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import { quoteTemplatesChanged } from '@/services/provider/provider-tools.cache';
import { deleteTemplate } from '@/services/provider/provider-tools.service';
import type { QuoteTemplate } from '@/services/provider/provider-tools.types';
import { showToast } from '@/services/toast.service';

type DeleteTemplateProps = { template: QuoteTemplate | null; onClose: () => void };

/** Asks before a template goes. After a failure the question stays, to say yes again or no. */
export function DeleteTemplate({ template, onClose }: DeleteTemplateProps) {
  const queryClient = useQueryClient();
  const deleting = useOneAtATime();

  async function remove({ id }: QuoteTemplate) {
    try {
      await deleteTemplate(id);
      onClose();
      showToast('Template deleted.', 'success');
      void quoteTemplatesChanged(queryClient, (all) => all.filter((other) => other.id !== id));
    } catch (error) {
      showToast(getErrorMessage(error, 'Could not delete the template.'), 'error');
      void quoteTemplatesChanged(queryClient);
    }
  }

  return (
    <ConfirmModal
      confirmLabel="Delete template"
      destructive
      loading={deleting.isBusy}
      message={`Delete “${template?.name}”? Existing quotes will not change, but this template cannot be restored.`}
      onCancel={onClose}
      onConfirm={() => template && void deleting.run(() => remove(template))}
      title="Delete quote template?"
      visible={template !== null}
    />
  );
}
