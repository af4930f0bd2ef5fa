import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';

import { weekOf, weekToSave, withDay } from '@/areas/jobs/hours/week';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import { saveMySchedule } from '@/services/provider/provider-self.service';
import type { WeeklyHoursDay } from '@/services/provider/provider-self.types';
import { weeklyHoursQuery, weeklyHoursSaved } from '@/services/provider/provider-work.cache';
import { showToast } from '@/services/toast.service';
import { dayHoursError } from '@/utils/day-hours';

/** The Service Provider's week as the service holds it, and as it is being changed. */
export function useWeeklyHours() {
  const queryClient = useQueryClient();
  const saving = useOneAtATime();
  const read = useQuery(weeklyHoursQuery);
  const saved = read.data ?? [];
  /** The week with unsaved changes: no read replaces it. */
  const [edited, setEdited] = useState<readonly WeeklyHoursDay[] | null>(null);
  const changes = useRef(0);
  const week = edited ?? weekOf(saved);

  function change(day: WeeklyHoursDay) {
    changes.current += 1;
    setEdited((before) => withDay(before ?? weekOf(saved), day));
  }

  async function save() {
    const sentAfter = changes.current;
    const sent = weekToSave(week);
    try {
      await saveMySchedule(sent);
    } catch (error) {
      showToast(getErrorMessage(error, "Couldn't save your hours."), 'error');
      return;
    }
    void weeklyHoursSaved(queryClient, sent);
    const isAllSaved = changes.current === sentAfter;
    if (isAllSaved) setEdited(null);
    showToast(
      isAllSaved ? 'Hours saved.' : 'Saved. Your newer changes still need saving.',
      'success',
    );
  }

  const isSuggested = read.data?.length === 0;
  return {
    read,
    week,
    isSuggested,
    change,
    isSaving: saving.isBusy,
    canSave: (edited !== null || isSuggested) && week.every((day) => dayHoursError(day) === null),
    save: () => void saving.run(save),
  };
}
