import { useQueryClient } from '@tanstack/react-query';

import { Routes } from '@/constants/routes';
import { useGoOn } from '@/hooks/useGoOn';
import { usePress } from '@/hooks/usePress';
import { useAuthStore } from '@/services/session/auth.store';
import { invitesChanged } from '@/services/staff/staff.cache';
import { joinTeam, refuseInvite } from '@/services/staff/staff.service';

export type InviteAnswer = { about: 'join' | 'decline'; staffId: string };

const FAILED = {
  join: "Couldn't accept the invitation. Try again.",
  decline: "Couldn't decline the invitation. Try again.",
};

/** Says yes or no to a team, one answer at a time. */
export function useAnswerInvite() {
  const queryClient = useQueryClient();
  const applyStaffSession = useAuthStore((state) => state.applyStaffSession);
  const { isLeaving, goOn } = useGoOn();

  const answer = usePress({
    what: 'answer a team invitation',
    async send({ about, staffId }: InviteAnswer) {
      if (about === 'decline') return refuseInvite(staffId);
      const session = await joinTeam(staffId);
      if (session) applyStaffSession(session.accessToken, session.refreshToken);
    },
    changed: () => void invitesChanged(queryClient),
    done: (_, { about }) => (about === 'decline' ? 'Invitation declined.' : null),
    onDone: (_, { about }) => about === 'join' && goOn(Routes.STAFF.JOBS),
    failed: ({ about }) => FAILED[about],
  });

  return { isBusy: answer.isBusy || isLeaving, answer: answer.press };
}
