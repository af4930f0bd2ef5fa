import { useQueryClient } from '@tanstack/react-query';

import { Routes } from '@/constants/routes';
import { useGoOn } from '@/hooks/useGoOn';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import { useAuthStore } from '@/services/session/auth.store';
import { invitesChanged } from '@/services/staff/staff.cache';
import { joinTeam, refuseInvite } from '@/services/staff/staff.service';
import type { StaffInvite } from '@/services/staff/staff.types';
import { showToast } from '@/services/toast.service';

/** Says yes or no to a team, one answer at a time. */
export function useAnswerInvite() {
  const queryClient = useQueryClient();
  const applyStaffSession = useAuthStore((state) => state.applyStaffSession);
  const { isLeaving, goOn } = useGoOn();
  const { isBusy, run } = useOneAtATime();

  const answer = (send: () => Promise<void>, failed: string) =>
    run(async () => {
      try {
        await send();
      } catch (error) {
        showToast(getErrorMessage(error, failed), 'error');
      }
      void invitesChanged(queryClient);
    });

  return {
    isBusy: isBusy || isLeaving,
    join: ({ staffId }: StaffInvite) =>
      void answer(async () => {
        const session = await joinTeam(staffId);
        if (session) applyStaffSession(session.accessToken, session.refreshToken);
        goOn(Routes.STAFF.JOBS);
      }, "Couldn't accept the invitation. Try again."),
    decline: ({ staffId }: StaffInvite) =>
      void answer(async () => {
        await refuseInvite(staffId);
        showToast('Invitation declined.', 'success');
      }, "Couldn't decline the invitation. Try again."),
  };
}
