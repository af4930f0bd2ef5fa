/** What the query cache holds of the recordings and notes that a tester has sent. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { listMyVoiceRecordings } from '@/services/feedback/voice-feedback.service';

/** The latest ones. They are read anew each time that somebody looks. */
export const myRecordingsQuery = queryOptions({
  queryKey: ['my-voice-recordings'],
  queryFn: async () => (await listMyVoiceRecordings()).items,
  staleTime: 0,
  gcTime: 0,
});

/** One recording was deleted, or all of them. */
export const recordingsDeleted = (queryClient: QueryClient, recordingId?: string): void =>
  void queryClient.setQueryData(myRecordingsQuery.queryKey, (recordings) =>
    recordings?.map((recording) =>
      recordingId === undefined || recording.id === recordingId
        ? { ...recording, status: 'deleted' }
        : recording,
    ),
  );
