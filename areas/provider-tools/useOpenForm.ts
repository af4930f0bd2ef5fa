import { useRef, useState } from 'react';

import { useOneAtATime } from '@/hooks/useOneAtATime';

/** With a number of its own, another one each time that a form is opened. */
export type OpenForm<Fields> = Fields & { number: number };

type Changes<Fields> = Partial<Fields> | ((shown: Fields) => Partial<Fields>);

/**
 * A form that opens on the screen, one at a time. What becomes of an earlier one, an upload or an answer that comes late,
 * leaves a later one alone.
 */
export function useOpenForm<Fields extends object>() {
  const [form, setForm] = useState<OpenForm<Fields> | null>(null);
  const [sentNumber, setSentNumber] = useState<number | null>(null);
  const opened = useRef(0);
  const sending = useOneAtATime();

  return {
    form,
    open: (fields: Fields) => {
      opened.current += 1;
      setForm({ ...fields, number: opened.current });
    },
    change: ({ number }: OpenForm<Fields>, changes: Changes<Fields>) =>
      setForm((shown) => {
        if (shown?.number !== number) return shown;
        return { ...shown, ...(typeof changes === 'function' ? changes(shown) : changes) };
      }),
    close: ({ number }: OpenForm<Fields>) =>
      setForm((shown) => (shown?.number === number ? null : shown)),
    /** Something is on its way, from this form or from one that was closed meanwhile. */
    isSending: sending.isBusy,
    /** The open form itself is on its way: nothing in it can be changed. */
    isLocked: form !== null && form.number === sentNumber,
    /** `work` closes the form when it has succeeded. */
    send: (sent: OpenForm<Fields>, work: () => Promise<void>) =>
      void sending.run(async () => {
        setSentNumber(sent.number);
        await work();
        setSentNumber(null);
      }),
  };
}
