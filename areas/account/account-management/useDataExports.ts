import { useQuery, useQueryClient } from '@tanstack/react-query';

import { useOneAtATime } from '@/hooks/useOneAtATime';
import { dataExportsChanged, dataExportsQuery } from '@/services/account/account-data.cache';
import { type DataExportFormat, startDataExport } from '@/services/account/account-data.service';
import { getErrorMessage } from '@/services/http/error-message';
import { showToast } from '@/services/toast.service';

/** The copies of the person's data, and asking for another one in this format. */
export function useDataExports(format: DataExportFormat, failed: string) {
  const queryClient = useQueryClient();
  const read = useQuery(dataExportsQuery);
  const { isBusy, run } = useOneAtATime();

  async function start(): Promise<void> {
    try {
      await startDataExport(format);
      showToast('Preparing your data. Check back soon.', 'success');
    } catch (failure) {
      showToast(getErrorMessage(failure, failed), 'error');
    } finally {
      void dataExportsChanged(queryClient);
    }
  }

  return { read, isStarting: isBusy, start: () => void run(start) };
}

export type DataExports = ReturnType<typeof useDataExports>;
