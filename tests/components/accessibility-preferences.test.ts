import { getPublicItem, setPublicItem } from '@/services/storage/public-storage.service';
import { useAccessibilityStore } from '@/stores/accessibility.store';

const KEY = 'a11y_preferences';
const preferences = () => {
  const { highContrastEnabled, reduceMotionEnabled, fontScale } = useAccessibilityStore.getState();
  return { highContrastEnabled, reduceMotionEnabled, fontScale };
};

test('each choice is kept on the phone, the font scale between 1 and 2', () => {
  const { setFontScale, setHighContrast } = useAccessibilityStore.getState();
  setFontScale(0.5);
  expect(preferences().fontScale).toBe(1);
  setFontScale(3);
  setHighContrast(true);
  expect(getPublicItem(KEY)).toBe(
    '{"highContrastEnabled":true,"reduceMotionEnabled":false,"fontScale":2}',
  );
});

test('what is missing in the stored preferences takes its default, and an unreadable item changes nothing', () => {
  setPublicItem(KEY, '{"reduceMotionEnabled":true,"fontScale":null}');
  useAccessibilityStore.getState().loadPreferences();
  const loaded = { highContrastEnabled: false, reduceMotionEnabled: true, fontScale: 1 };
  expect(preferences()).toEqual(loaded);
  setPublicItem(KEY, '{"reduceMotion');
  useAccessibilityStore.getState().loadPreferences();
  expect(preferences()).toEqual(loaded);
});
