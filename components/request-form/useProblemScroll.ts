import { useRef } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';

export type FormSection = 'service' | 'group' | 'questions' | 'when' | 'budget' | 'where';

const ROOM_ABOVE = 12;

/** Brings the part of a form into view that keeps it from being sent. */
export function useProblemScroll() {
  const scroll = useRef<ScrollView>(null);
  const formTop = useRef(0);
  const tops = useRef<Partial<Record<FormSection, number>>>({});
  return {
    scroll,
    onFormLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      formTop.current = nativeEvent.layout.y;
    },
    onSectionLayout:
      (section: FormSection) =>
      ({ nativeEvent }: LayoutChangeEvent) => {
        tops.current[section] = nativeEvent.layout.y;
      },
    /** `problems` in the order of the form; one that was never drawn is passed over. */
    scrollToFirst: (problems: readonly (FormSection | false)[]) => {
      const first = problems.find(
        (section): section is FormSection => section !== false && section in tops.current,
      );
      if (!first) return;
      const y = Math.max(0, formTop.current + (tops.current[first] ?? 0) - ROOM_ABOVE);
      scroll.current?.scrollTo({ y, animated: true });
    },
  };
}
