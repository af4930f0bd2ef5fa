import { useEffect, useState } from 'react';
import { Animated, Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AlertTriangle, Check, Info, X, type IconComponent } from '@/components/icons';
import { borderRadius, colors, spacing } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import { NATIVE_ANIMATION } from '@/platform/animation';
import { readTimeToAct } from '@/platform/time-to-act';
import { hapticError, hapticSuccess, hapticWarning } from '@/services/haptics';
import { useToastStore, useToastWindows, type ToastType } from '@/stores/toast.store';

type ToastLook = {
  fill: string;
  ink: string;
  Icon: IconComponent;
  shownForMs: number;
  haptic?: () => Promise<void>;
};

export const TOAST_COLORS: Readonly<Record<ToastType, ToastLook>> = {
  success: {
    fill: colors.success,
    ink: colors.white,
    Icon: Check,
    shownForMs: 2200,
    haptic: hapticSuccess,
  },
  error: { fill: colors.error, ink: colors.white, Icon: X, shownForMs: 5500, haptic: hapticError },
  warning: {
    fill: colors.warningLight,
    ink: colors.warning,
    Icon: AlertTriangle,
    shownForMs: 4000,
    haptic: hapticWarning,
  },
  info: { fill: colors.info, ink: colors.white, Icon: Info, shownForMs: 3000 },
};

/** A second one of these gets its own full time; "Saved." twice in a row says no more than once. */
const MUST_BE_READ: ReadonlySet<ToastType> = new Set(['error', 'warning']);

const HIDDEN_OFFSET = -100;
const EXIT_MS = 250;
const MAX_FONT_SCALE = 1.5;

/** Of the one toast, wherever it is drawn. */
const offset = new Animated.Value(HIDDEN_OFFSET);
const opacity = new Animated.Value(0);

/** Slides the toast in, keeps it for the time of its kind and slides it out; returns the function that ends all that. */
function runToast(): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let leaving = false;
  // Asked again with each toast, for the next one.
  let leastMs = 0;
  const readLeast = () => void readTimeToAct().then((ms) => (leastMs = ms));
  readLeast();

  const leave = () => {
    leaving = true;
    Animated.parallel([
      Animated.timing(offset, {
        toValue: HIDDEN_OFFSET,
        duration: EXIT_MS,
        useNativeDriver: NATIVE_ANIMATION,
      }),
      Animated.timing(opacity, {
        toValue: 0,
        duration: EXIT_MS,
        useNativeDriver: NATIVE_ANIMATION,
      }),
    ]).start(() => {
      // A toast that came meanwhile has cut the exit short: it stays.
      if (leaving) useToastStore.getState().hide();
    });
  };

  const stayFor = (type: ToastType) => {
    clearTimeout(timer);
    timer = setTimeout(leave, Math.max(TOAST_COLORS[type].shownForMs, leastMs));
  };

  const enter = (type: ToastType) => {
    leaving = false;
    void TOAST_COLORS[type].haptic?.();
    Animated.parallel([
      Animated.spring(offset, {
        toValue: 0,
        tension: 80,
        friction: 10,
        useNativeDriver: NATIVE_ANIMATION,
      }),
      Animated.timing(opacity, { toValue: 1, duration: 200, useNativeDriver: NATIVE_ANIMATION }),
    ]).start();
    stayFor(type);
    readLeast();
  };

  const first = useToastStore.getState();
  if (first.visible) enter(first.type);
  const unsubscribe = useToastStore.subscribe((toast, before) => {
    if (!toast.visible) {
      leaving = false;
      clearTimeout(timer);
    } else if (!before.visible || toast.type !== before.type || leaving) {
      enter(toast.type);
    } else if (MUST_BE_READ.has(toast.type)) {
      stayFor(toast.type);
    }
  });
  return () => {
    clearTimeout(timer);
    unsubscribe();
  };
}

/** The app's one place for toasts, above every screen. What lies under it can be pressed all the same. */
export function ToastProvider() {
  const sheet = useToastWindows((windows) => windows.at(-1));
  useEffect(runToast, []);
  useEffect(() => {
    if (!useToastStore.getState().visible) return;
    // What moved it in the other window ended with that one.
    offset.setValue(0);
    opacity.setValue(1);
  }, [sheet]);
  return sheet ? null : <Toast />;
}

/** The same toast over an open sheet. */
export function ToastOverSheet() {
  const [sheet] = useState(() => Symbol('sheet'));
  const isInFront = useToastWindows((windows) => windows.at(-1) === sheet);
  useEffect(() => {
    useToastWindows.setState((windows) => [...windows, sheet], true);
    return () =>
      useToastWindows.setState((windows) => windows.filter((one) => one !== sheet), true);
  }, [sheet]);
  return isInFront ? <Toast /> : null;
}

const Toast = () => (useToastStore(({ visible }) => visible) ? <VisibleToast /> : null);

function VisibleToast() {
  const insets = useSafeAreaInsets();
  const { fontScale } = useWindowDimensions();
  const { message, type, onAction, actionLabel } = useToastStore();

  const { fill, ink, Icon } = TOAST_COLORS[type];
  const hasAction = onAction !== null && actionLabel !== null;
  const announced = {
    accessible: true,
    accessibilityRole: 'alert',
    accessibilityLiveRegion: 'assertive',
    accessibilityLabel: `${type}: ${message}`,
  } as const;

  const pressAction = () => {
    // Hidden first: what the action itself has to say must not vanish with the toast that it was started from.
    useToastStore.getState().hide();
    onAction?.();
  };

  return (
    <View style={[styles.place, { top: insets.top + spacing.sm }]}>
      <Animated.View
        testID="toast"
        style={[
          styles.box,
          { backgroundColor: fill, opacity, transform: [{ translateY: offset }] },
        ]}
        {...(hasAction ? null : announced)}
      >
        <View style={styles.words} {...(hasAction ? announced : null)}>
          <View
            style={styles.badge}
            accessibilityElementsHidden
            importantForAccessibility="no-hide-descendants"
            aria-hidden
          >
            <Icon size={16} color={ink} />
          </View>
          <Text
            style={[styles.message, { color: ink }]}
            numberOfLines={fontScale > 1 ? undefined : 2}
            maxFontSizeMultiplier={MAX_FONT_SCALE}
          >
            {message}
          </Text>
        </View>
        {hasAction ? (
          <Pressable
            onPress={pressAction}
            accessibilityRole="button"
            accessibilityLabel={actionLabel}
            style={({ pressed }) => [
              styles.action,
              type === 'warning' && styles.actionOnPale,
              pressed && styles.actionPressed,
            ]}
          >
            <Text
              style={[styles.actionLabel, { color: ink }]}
              maxFontSizeMultiplier={MAX_FONT_SCALE}
            >
              {actionLabel}
            </Text>
          </Pressable>
        ) : null}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: spacing.base,
    right: spacing.base,
    zIndex: 9999,
    elevation: 9999,
    pointerEvents: 'box-none',
  },
  box: {
    pointerEvents: 'box-none',
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: 14,
    paddingHorizontal: spacing.base,
    borderRadius: borderRadius.lg,
    shadowColor: colors.shadow,
    shadowOffset: { width: 0, height: 4 },
    shadowOpacity: 0.15,
    shadowRadius: 12,
    elevation: 8,
  },
  words: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    pointerEvents: 'none',
  },
  badge: {
    width: 28,
    height: 28,
    borderRadius: borderRadius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.25)',
  },
  message: { flex: 1, fontSize: 15, fontWeight: '500', lineHeight: 20 },
  action: {
    minWidth: MIN_TOUCH_TARGET,
    minHeight: MIN_TOUCH_TARGET,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    borderRadius: borderRadius.md,
    backgroundColor: 'rgba(255,255,255,0.18)',
  },
  actionOnPale: { backgroundColor: 'rgba(22,22,22,0.06)' },
  actionPressed: { opacity: 0.7 },
  actionLabel: { fontSize: 14, fontWeight: '700', letterSpacing: 0.3 },
});
