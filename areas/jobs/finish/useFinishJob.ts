import { useQuery, useQueryClient, type UseQueryResult } from '@tanstack/react-query';
import { useRef, useState } from 'react';

import {
  AFTER_PHOTO_SLOTS,
  checklistLine,
  type FinishFacts,
  hasUnpaidApprovedExtraWork,
  MIN_AFTER_PHOTOS,
  UNPAID_EXTRA_WORK_LINE,
} from '@/areas/jobs/finish/finish-rules';
import {
  FINISH_JOB_RECOVERY,
  isStaleJobError,
  JOB_CHANGED,
  jobNextStep,
} from '@/areas/jobs/provider-job-copy';
import { takePhoto } from '@/areas/jobs/take-photo';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import type { DrawingPadHandle } from '@/platform/drawing-pad';
import { deleteFile } from '@/platform/files';
import {
  bookingKeys,
  changeOrdersQuery,
  proofSummaryQuery,
  showBooking,
} from '@/services/bookings/booking.cache';
import { getBookingById } from '@/services/bookings/booking.service';
import { type BookingPhoto, listBookingPhotos } from '@/services/bookings/booking-photos.service';
import { jobPhotoUploader, uploadAcceptance } from '@/services/bookings/job-photos.service';
import { finishJob } from '@/services/bookings/job-steps.service';
import { getErrorMessage } from '@/services/http/error-message';
import { jobChanged, jobStepTaken } from '@/services/provider/provider-work.cache';
import { showToast } from '@/services/toast.service';
import { withinTime } from '@/utils/time-limit';

const SIGNATURE_READ_TIMEOUT_MS = 5000;
const PAYMENT_POLL_MS = 30_000;

type FinishOptions = {
  jobId: string;
  staffMode: boolean;
  /** Shows the job, which is where it ends also when somebody else has moved it on. */
  onDone: () => void;
};

/** A list from an earlier visit lacks what that visit has sent. */
function earlierPhotosState(read: UseQueryResult<BookingPhoto[]>): FinishFacts['earlierPhotos'] {
  if (read.isFetching && !(read.data && read.isFetchedAfterMount)) return 'loading';
  return read.data ? 'read' : 'failed';
}

/** The last step of a job. What has gone up once isn't sent again when a later part fails. */
export function useFinishJob({ jobId, staffMode, onDone }: FinishOptions) {
  const queryClient = useQueryClient();
  const sending = useOneAtATime();

  const earlier = useQuery({
    queryKey: [...bookingKeys(jobId).photos, 'after'],
    queryFn: () => listBookingPhotos(jobId, 'after'),
    // An attempt that failed may have left some there.
    refetchOnMount: 'always',
  });
  const workRecord = useQuery({ ...proofSummaryQuery(jobId), refetchOnMount: 'always' });
  const charges = useQuery({
    ...changeOrdersQuery(jobId),
    refetchOnMount: 'always',
    refetchInterval: ({ state }) =>
      !staffMode && hasUnpaidApprovedExtraWork(state.data) && PAYMENT_POLL_MS,
  });

  const [slots, setSlots] = useState<readonly (string | null)[]>(() =>
    Array.from({ length: AFTER_PHOTO_SLOTS }, () => null),
  );
  const [signedAt, setSignedAt] = useState<number | null>(null);
  const [notes, setNotes] = useState('');
  const pad = useRef<DrawingPadHandle>(null);
  const sent = useRef({ photos: new Set<string>(), signature: false });
  const [uploadPhoto] = useState(() => jobPhotoUploader(jobId, 'after'));

  const onService = earlier.data ?? [];
  const taken = slots.filter((uri) => uri !== null);
  const checklist = checklistLine(workRecord.isFetching ? undefined : workRecord.data);
  const facts: FinishFacts = {
    isSending: sending.isBusy,
    hasUnpaidWork: hasUnpaidApprovedExtraWork(charges.data),
    isChecklistLeft: checklist !== null,
    photosNeeded: Math.max(0, MIN_AFTER_PHOTOS - onService.length - taken.length),
    earlierPhotos: earlierPhotosState(earlier),
    isSigned: staffMode || signedAt !== null,
  };

  /** Whether the job can still be finished; whoever presses is told why not. */
  async function isStillOpen(): Promise<boolean> {
    const orders = await queryClient
      .fetchQuery({ ...changeOrdersQuery(jobId), staleTime: 0, retry: false })
      .catch(() => []);
    if (hasUnpaidApprovedExtraWork(orders)) {
      showToast(UNPAID_EXTRA_WORK_LINE, 'error');
      return false;
    }
    if (staffMode) return true;
    const job = await getBookingById(jobId).catch(() => null);
    if (!job) {
      showToast(FINISH_JOB_RECOVERY.checkFailed, 'error');
      return false;
    }
    if (jobNextStep(job.status)?.kind === 'finish') return true;
    await showBooking(queryClient, job, () => true);
    return false;
  }

  async function readSignature(): Promise<string> {
    const saved = pad.current?.save() ?? Promise.resolve(null);
    const file = await withinTime(saved, SIGNATURE_READ_TIMEOUT_MS, null);
    if (!file) throw new Error('Signature capture timed out. Please try again.');
    return file;
  }

  async function sendAll(): Promise<void> {
    // Read first: whoever leaves the screen now takes the box along.
    const signature = staffMode || sent.current.signature ? null : await readSignature();
    try {
      for (const uri of taken) {
        if (sent.current.photos.has(uri)) continue;
        await uploadPhoto(uri);
        sent.current.photos.add(uri);
      }
      if (signature) {
        await uploadAcceptance(jobId, signature);
        sent.current.signature = true;
      }
    } finally {
      // The next try reads the box again: no customer's signature stays on the phone.
      if (signature) deleteFile(signature).catch(() => undefined);
    }
    await finishJob(jobId, notes);
  }

  const send = () =>
    sending.run(async () => {
      if (!(await isStillOpen())) return;
      try {
        await sendAll();
        showToast('Sent. Waiting for the customer to confirm.', 'success');
        onDone();
        void jobStepTaken(queryClient, jobId, 'completed_by_provider');
      } catch (error) {
        if (!isStaleJobError(error))
          return showToast(getErrorMessage(error, "Couldn't send. Try again."), 'error');
        await jobChanged(queryClient, jobId);
        showToast(JOB_CHANGED, 'error');
        onDone();
      }
    });

  return {
    facts,
    checklist,
    earlier: { photos: onService, retry: () => void earlier.refetch() },
    slots,
    takePhoto: async (slot: number) => {
      const uri = await takePhoto();
      if (uri) setSlots((all) => all.map((one, index) => (index === slot ? uri : one)));
    },
    pad,
    signedAt,
    sign: () => setSignedAt((at) => at ?? Date.now()),
    clearSignature: () => {
      pad.current?.clear();
      setSignedAt(null);
    },
    notes,
    setNotes,
    send: () => void send(),
  };
}

export type FinishForm = ReturnType<typeof useFinishJob>;
