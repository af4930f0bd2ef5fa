import {
  createContext,
  use,
  useEffect,
  useEffectEvent,
  useRef,
  type ReactNode,
  type RefObject,
} from 'react';
import { ScrollView, StyleSheet, View, type ScrollViewProps } from 'react-native';

import { spacing } from '@/components/theme/tokens';
import { useScreenFocused } from '@/hooks/useScreenFocused';

type Piece = RefObject<View | null>;

const RevealContext = createContext<(piece: Piece) => void>(() => {});

/** A bar below the page often changes its height with the same answer, a moment later. */
const SETTLES_WITHIN_MS = 1000;

type RevealingScrollViewProps = ScrollViewProps & {
  /** What the screen tells of: whoever comes back to another state of it begins at the top. */
  state?: string;
};

/** A scrolling screen whose pieces can bring themselves into view: see `Revealed`. */
export function RevealingScrollView({ state, children, ...rest }: RevealingScrollViewProps) {
  const scroll = useRef<ScrollView>(null);
  const leftAtRef = useRef<string | null>(null);
  const content = useRef<View>(null);
  const shown = useRef({ top: 0, height: 0 });
  const latest = useRef<{ piece: Piece; at: number } | null>(null);

  const bringIntoView = ({ current: piece }: Piece) => {
    if (!content.current) return;
    piece?.measureLayout(content.current, (_left, top, _width, height) => {
      const below = top + height + spacing.lg - (shown.current.top + shown.current.height);
      // Never so far that its beginning leaves at the top; back up to it when it stands there already.
      const distance = Math.min(Math.max(below, 0), top - spacing.lg - shown.current.top);
      if (distance !== 0) scroll.current?.scrollTo({ y: shown.current.top + distance });
    });
  };
  const reveal = (piece: Piece) => {
    latest.current = { piece, at: Date.now() };
    bringIntoView(piece);
  };

  return (
    <ScrollView
      {...rest}
      ref={scroll}
      onLayout={({ nativeEvent }) => {
        shown.current.height = nativeEvent.layout.height;
        if (latest.current && Date.now() - latest.current.at < SETTLES_WITHIN_MS)
          bringIntoView(latest.current.piece);
      }}
      onScroll={({ nativeEvent }) => {
        shown.current.top = nativeEvent.contentOffset.y;
      }}
      onScrollBeginDrag={() => {
        leftAtRef.current = null;
        latest.current = null;
      }}
      scrollEventThrottle={50}
    >
      <View ref={content} collapsable={false} style={styles.content}>
        {state === undefined ? null : (
          <TopOnReturn leftAtRef={leftAtRef} scroll={scroll} state={state} />
        )}
        <RevealContext value={reveal}>{children}</RevealContext>
      </View>
    </ScrollView>
  );
}

type TopOnReturnProps = {
  scroll: RefObject<ScrollView | null>;
  state: string;
  /** The state in which the screen was left; null once somebody scrolls it again. */
  leftAtRef: RefObject<string | null>;
};

function TopOnReturn({ scroll, state, leftAtRef }: TopOnReturnProps) {
  const isFocused = useScreenFocused();
  const leave = useEffectEvent(() => {
    leftAtRef.current = state;
  });
  useEffect(() => {
    if (isFocused) return () => leave();
  }, [isFocused]);
  // The new state may be read only after the return.
  useEffect(() => {
    if (!isFocused || leftAtRef.current === null || leftAtRef.current === state) return;
    leftAtRef.current = null;
    scroll.current?.scrollTo({ y: 0, animated: false });
  }, [isFocused, leftAtRef, scroll, state]);
  return null;
}

/**
 * Something that appears in answer to a press elsewhere. It scrolls into view once it is there; what stands there all
 * along does so at each new number in `call`, and not at 0.
 */
export function Revealed({ call = 1, children }: { call?: number; children: ReactNode }) {
  const piece = useRef<View>(null);
  const reveal = use(RevealContext);
  const latestReveal = useRef(reveal);
  useEffect(() => {
    if (call > 0) latestReveal.current(piece);
  }, [call]);
  return (
    <View ref={piece} collapsable={false}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ content: { width: '100%' } });
