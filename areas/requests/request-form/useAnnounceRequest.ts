import { useQueryClient } from '@tanstack/react-query';

import {
  REQUEST_ALREADY_SENT,
  REQUEST_CHANGES_MISSING,
  REQUEST_FILES_MISSING,
  requestSentToast,
} from '@/areas/requests/request-copy';
import { noteLostFiles } from '@/areas/requests/useLostFilesNotice';
import { bookingListsChanged, requestSenderKey } from '@/services/bookings/booking.cache';
import type { Booking } from '@/services/bookings/booking.types';
import type { User } from '@/services/session/signed-in-user';
import { showToast } from '@/services/toast.service';

type News = {
  booking: Booking;
  /** It went out with an earlier try, whose answer was lost. */
  wasFound?: boolean;
  lacksChanges?: boolean;
  /** Files that the customer had picked are not in it. */
  lacksFiles?: boolean;
};

/** Tells the customer that a request is in, and the rest of the app too. */
export function useAnnounceRequest() {
  const queryClient = useQueryClient();
  return (news: News, sender: Pick<User, 'id' | 'firstName'>): void => {
    const { id, contactNotice } = news.booking;
    if (news.lacksFiles) noteLostFiles(sender.id, id);
    if (contactNotice) showToast(contactNotice, 'info');
    else if (news.lacksFiles) showToast(REQUEST_FILES_MISSING, 'warning');
    else if (news.lacksChanges) showToast(REQUEST_CHANGES_MISSING, 'warning');
    else if (news.wasFound) showToast(REQUEST_ALREADY_SENT, 'info');
    else showToast(requestSentToast(sender.firstName), 'success');
    queryClient.setQueryData(requestSenderKey(id), sender.id);
    void bookingListsChanged(queryClient);
  };
}
