import { useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';

import {
  emptyForm,
  MOST_PHOTOS,
  type ReviewForm,
  reviewOf,
} from '@/areas/bookings/review/review-form';
import { reviewThanks } from '@/areas/bookings/review-words';
import { useImagePicker } from '@/areas/media/useImagePicker';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { reviewJob } from '@/services/bookings/after-job.service';
import { bookingReviewed, reviewWordsKey } from '@/services/bookings/booking.cache';
import { getErrorMessage } from '@/services/http/error-message';
import { showToast } from '@/services/toast.service';

/** `onSent` leads away from the form; after a failure all that was given stays in it. */
export function useReviewForm(bookingId: string, givenRating: number, onSent: () => void) {
  const queryClient = useQueryClient();
  const { isBusy, run } = useOneAtATime();
  const [form, setForm] = useState(() => ({
    ...emptyForm(givenRating),
    comment: queryClient.getQueryData<string>(reviewWordsKey(bookingId)) ?? '',
  }));
  // Photos that are still being chosen when the review goes out don't get into it.
  const sends = useRef(0);
  const photos = useImagePicker({
    context: 'review',
    bookingId,
    maxImages: MOST_PHOTOS,
    selectionRevision: sends,
  });

  return {
    form,
    change: (changes: Partial<ReviewForm>) => setForm((before) => ({ ...before, ...changes })),
    photos,
    isSending: isBusy,
    send: () =>
      run(async () => {
        if (form.rating === 0) return;
        sends.current += 1;
        try {
          const imageUrls = photos.localUris.length > 0 ? await photos.uploadAll() : [];
          const review = await reviewJob(reviewOf(bookingId, form, imageUrls));
          void bookingReviewed(queryClient, bookingId, review);
          showToast(reviewThanks(review.isFlagged), 'success');
          onSent();
        } catch (error) {
          showToast(getErrorMessage(error, "Couldn't send your review. Try again."), 'error');
        }
      }),
  };
}

export type ReviewEditing = ReturnType<typeof useReviewForm>;
