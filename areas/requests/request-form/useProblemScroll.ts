import { useRef } from 'react';
import type { ScrollView, View } from 'react-native';

import type { FormSection } from '@/areas/requests/request-form/checks';

const ROOM_ABOVE = 12;

/** Brings the part of a form into view that keeps it from being sent. */
export function useProblemScroll() {
  const scroll = useRef<ScrollView>(null);
  /** Begins where the scrolled content does. */
  const top = useRef<View>(null);
  const sections = useRef(new Map<FormSection, View>());
  return {
    scroll,
    top,
    sectionRef: (section: FormSection) => (part: View | null) => {
      if (part) sections.current.set(section, part);
      else sections.current.delete(section);
    },
    /** One that isn't drawn is passed over. */
    scrollToFirst: (problems: readonly FormSection[]) => {
      // Once the press has drawn what it has to say.
      requestAnimationFrame(() => {
        const first = problems.find((name) => sections.current.has(name));
        const part = first && sections.current.get(first);
        if (!part || !top.current) return;
        part.measureLayout(top.current, (_left, y) =>
          scroll.current?.scrollTo({ y: Math.max(0, y - ROOM_ABOVE), animated: true }),
        );
      });
    },
  };
}
