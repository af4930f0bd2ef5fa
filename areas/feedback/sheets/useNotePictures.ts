import { useState } from 'react';

import {
  NOTE_MAX_PICTURES,
  pasteNotePicture,
  pickNotePictures,
  type NotePicture,
} from '@/areas/feedback/sheets/note-pictures';
import { useOneAtATime } from '@/hooks/useOneAtATime';

const NOTHING_TO_PASTE = 'There is no picture to paste. Copy a screenshot or picture first.';
const NOT_ADDED = 'That picture could not be added. Try another one.';

/** The pictures of a note that is being written. */
export function useNotePictures() {
  const [pictures, setPictures] = useState<NotePicture[]>([]);
  const [message, setMessage] = useState<string | null>(null);
  const { isBusy: isAdding, run } = useOneAtATime();

  const add = (take: () => Promise<NotePicture[]>, whenNone: string | null) =>
    void run(async () => {
      setMessage(null);
      try {
        const taken = await take();
        if (taken.length === 0) setMessage(whenNone);
        setPictures((current) => [...current, ...taken].slice(0, NOTE_MAX_PICTURES));
      } catch {
        setMessage(NOT_ADDED);
      }
    });

  return {
    pictures,
    message,
    isAdding,
    pick: () => add(() => pickNotePictures(NOTE_MAX_PICTURES - pictures.length), null),
    paste: () =>
      add(async () => {
        const picture = await pasteNotePicture();
        return picture ? [picture] : [];
      }, NOTHING_TO_PASTE),
    remove: (picture: NotePicture) =>
      setPictures((current) => current.filter((other) => other !== picture)),
  };
}
