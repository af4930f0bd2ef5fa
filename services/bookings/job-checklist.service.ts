/** What is worked through on site, item by item. The service makes a job's checklist when it is first read. */
import { apiClient } from '@/services/http/api-client.service';
import { saveInTurn } from '@/services/http/send-once';
import { answerRecord } from '@/services/http/service-answer';
import { mediaUrl } from '@/services/media/job-media.service';
import { pathSegment } from '@/utils/path-segment';
import {
  flag,
  givenText,
  id,
  lazy,
  list,
  record,
  text,
  type RecordOf,
} from '@/utils/record-fields';
import { filled } from '@/utils/records';

const itemRecord = lazy(() =>
  record({
    id: id(),
    title: givenText(),
    description: text(),
    isCompleted: flag(),
    photoId: text(),
    /** A link that can be opened. */
    photoUrl: text().transform((link) => (link ? mediaUrl(link) : null)),
    photoRequired: flag(),
    /** Only a plain no makes an item optional. */
    isRequired: flag().transform((value) => value !== false),
  }),
);
export type JobChecklistItem = RecordOf<typeof itemRecord>;

const checklistRecord = lazy(() =>
  record({
    sections: list(record({ id: givenText(), title: givenText(), items: list(itemRecord()) })),
  }),
);
export type JobChecklist = RecordOf<typeof checklistRecord>;

const checklistPath = (bookingId: string) => `/api/v1/jobs/${pathSegment(bookingId)}/checklist`;

export const getJobChecklist = async (bookingId: string): Promise<JobChecklist> =>
  answerRecord(await apiClient.get(checklistPath(bookingId)), checklistRecord);

/** Lets the service make the checklist, so that the work record can tell of it. */
export async function openJobChecklist(bookingId: string): Promise<void> {
  await apiClient.get(checklistPath(bookingId));
}

async function updateChecklistItem(
  bookingId: string,
  itemId: string,
  completed: boolean,
  photoId?: string | null,
): Promise<void> {
  const path = `${checklistPath(bookingId)}/items/${pathSegment(itemId)}`;
  await apiClient.patch(path, filled({ completed, photoId }));
}

/** Fails only when the service holds something else, or can't be asked. */
export async function saveChecklistItem(
  bookingId: string,
  itemId: string,
  completed: boolean,
  photoId?: string | null,
): Promise<void> {
  await saveInTurn(
    `checklist item ${itemId}`,
    { completed, photoId },
    () => updateChecklistItem(bookingId, itemId, completed, photoId),
    async () => {
      const { sections } = await getJobChecklist(bookingId);
      const item = sections?.flatMap(({ items }) => items ?? []).find(({ id }) => id === itemId);
      return (item?.isCompleted === true) === completed && (!photoId || item?.photoId === photoId);
    },
  );
}
