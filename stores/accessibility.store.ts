import { z } from 'zod';
import { create } from 'zustand';

import { getPublicItem, setPublicItem } from '@/services/storage/public-storage.service';

const STORAGE_KEY = 'a11y_preferences';

const DEFAULTS = { highContrastEnabled: false, reduceMotionEnabled: false, fontScale: 1 };

const storedPreferences = z.object({
  highContrastEnabled: z.boolean().nullish(),
  reduceMotionEnabled: z.boolean().nullish(),
  fontScale: z.number().nullish(),
});

type AccessibilityPreferences = typeof DEFAULTS;

type AccessibilityStore = AccessibilityPreferences & {
  setHighContrast: (enabled: boolean) => void;
  setReduceMotion: (enabled: boolean) => void;
  setFontScale: (scale: number) => void;
  loadPreferences: () => void;
};

export const useAccessibilityStore = create<AccessibilityStore>()((set, get) => {
  const change = (next: Partial<AccessibilityPreferences>) => {
    set(next);
    const { highContrastEnabled, reduceMotionEnabled, fontScale } = get();
    try {
      setPublicItem(
        STORAGE_KEY,
        JSON.stringify({ highContrastEnabled, reduceMotionEnabled, fontScale }),
      );
    } catch {
      // The choice holds until the app ends.
    }
  };
  return {
    ...DEFAULTS,
    setHighContrast: (highContrastEnabled) => change({ highContrastEnabled }),
    setReduceMotion: (reduceMotionEnabled) => change({ reduceMotionEnabled }),
    setFontScale: (scale) => change({ fontScale: Math.min(Math.max(scale, 1), 2) }),
    loadPreferences: () => {
      try {
        const text = getPublicItem(STORAGE_KEY);
        if (!text) return;
        const stored = storedPreferences.parse(JSON.parse(text));
        set({
          highContrastEnabled: stored.highContrastEnabled ?? DEFAULTS.highContrastEnabled,
          reduceMotionEnabled: stored.reduceMotionEnabled ?? DEFAULTS.reduceMotionEnabled,
          fontScale: stored.fontScale ?? DEFAULTS.fontScale,
        });
      } catch {
        // Unreadable preferences leave the present ones.
      }
    },
  };
});
