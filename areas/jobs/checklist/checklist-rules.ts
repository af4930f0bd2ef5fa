import type { JobChecklist, JobChecklistItem } from '@/services/bookings/job-checklist.service';

export const checklistKey = (jobId: string) => ['jobChecklist', jobId] as const;

/** How the saving of an item is named; without one, how that of each begins. */
export const itemPress = (jobId: string, itemId = ''): string => `checklist ${jobId} ${itemId}`;

/** The checklist with one item changed. */
export const withItem = (
  { sections, ...checklist }: JobChecklist,
  itemId: string,
  fields: Partial<JobChecklistItem>,
): JobChecklist => ({
  ...checklist,
  sections: sections?.map((section) => ({
    ...section,
    items: section.items?.map((item) => (item.id === itemId ? { ...item, ...fields } : item)),
  })),
});

export function progressOf({ sections }: JobChecklist) {
  const required = (sections ?? [])
    .flatMap(({ items }) => items ?? [])
    .filter(({ isRequired }) => isRequired);
  const done = required.filter(({ isCompleted }) => isCompleted).length;
  const percent = required.length === 0 ? 100 : Math.round((done / required.length) * 100);
  return { required: required.length, done, percent, isLeft: done < required.length };
}

export const tagsOf = ({ isRequired, photoRequired }: JobChecklistItem): string =>
  [isRequired && 'Required', photoRequired && 'Photo needed'].filter(Boolean).join(' · ');
