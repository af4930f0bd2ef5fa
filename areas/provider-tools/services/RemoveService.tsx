import { useQueryClient } from '@tanstack/react-query';

import { ConfirmModal } from '@/components/ConfirmModal';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import { stopOffering } from '@/services/provider/provider-self.service';
import type { ProviderService } from '@/services/provider/provider-self.types';
import { offeredServicesChanged, serviceRemoved } from '@/services/provider/provider-work.cache';
import { showToast } from '@/services/toast.service';
import { serviceDisplayName } from '@/utils/provider-service-labels';

type RemoveServiceProps = { service: ProviderService | null; onClose: () => void };

/** Asks before a service goes. Nothing else can be pressed until it is gone, or stays. */
export function RemoveService({ service, onClose }: RemoveServiceProps) {
  const queryClient = useQueryClient();
  const removing = useOneAtATime();

  async function remove(doomed: ProviderService) {
    try {
      await stopOffering(doomed);
      void serviceRemoved(queryClient, doomed.id);
      showToast('Service removed.', 'success');
    } catch (error) {
      void offeredServicesChanged(queryClient);
      showToast(getErrorMessage(error, "Couldn't remove the service."), 'error');
    }
    onClose();
  }

  return (
    <ConfirmModal
      confirmLabel="Remove"
      destructive
      loading={removing.isBusy}
      message={
        service ? `${serviceDisplayName(service)} will be removed from your services.` : undefined
      }
      onCancel={onClose}
      onConfirm={() => service && void removing.run(() => remove(service))}
      title="Remove service?"
      visible={service !== null}
    />
  );
}
