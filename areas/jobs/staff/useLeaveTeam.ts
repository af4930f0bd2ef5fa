import { useQueryClient } from '@tanstack/react-query';

import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import { useAuthStore } from '@/services/session/auth.store';
import { teamsChanged } from '@/services/staff/staff.cache';
import { quitTeam } from '@/services/staff/staff.service';
import type { StaffTeam } from '@/services/staff/staff.types';
import { showToast } from '@/services/toast.service';

/** Takes the person out of a team. Whoever has none left is a customer again, and the app follows. */
export function useLeaveTeam() {
  const queryClient = useQueryClient();
  const applyStaffSession = useAuthStore((state) => state.applyStaffSession);
  const { isBusy, run } = useOneAtATime();

  const leave = ({ staffId }: StaffTeam) =>
    run(async () => {
      try {
        const { accessToken, refreshToken, role } = await quitTeam(staffId);
        const isKnownRole = role === 'customer' || role === 'provider_staff';
        if (accessToken && refreshToken && isKnownRole)
          applyStaffSession(accessToken, refreshToken, role);
        showToast('You left the team.', 'success');
      } catch (error) {
        showToast(getErrorMessage(error, "Couldn't leave the team. Try again."), 'error');
      }
      void teamsChanged(queryClient);
    });

  return { isBusy, leave: (team: StaffTeam) => void leave(team) };
}
