import { createContext, use, useEffect, useRef, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type ScrollViewProps } from 'react-native';

import { spacing } from '@/components/theme/tokens';

const RevealContext = createContext<(piece: View) => void>(() => {});

/** A scrolling screen whose pieces can bring themselves into view: see `Revealed`. */
export function RevealingScrollView({ children, ...rest }: ScrollViewProps) {
  const scroll = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  const shown = useRef({ top: 0, height: 0 });

  const reveal = (piece: View) => {
    if (!content.current) return;
    piece.measureLayout(content.current, (_left, top, _width, height) => {
      const below = top + height + spacing.lg - (shown.current.top + shown.current.height);
      // Never so far that its beginning leaves at the top; back up to it when it stands there already.
      const distance = Math.min(Math.max(below, 0), top - spacing.lg - shown.current.top);
      if (distance !== 0) scroll.current?.scrollTo({ y: shown.current.top + distance });
    });
  };

  return (
    <ScrollView
      {...rest}
      ref={scroll}
      onLayout={({ nativeEvent }) => {
        shown.current.height = nativeEvent.layout.height;
      }}
      onScroll={({ nativeEvent }) => {
        shown.current.top = nativeEvent.contentOffset.y;
      }}
      scrollEventThrottle={50}
    >
      <View ref={content} collapsable={false} style={styles.content}>
        <RevealContext value={reveal}>{children}</RevealContext>
      </View>
    </ScrollView>
  );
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
    if (call > 0 && piece.current) latestReveal.current(piece.current);
  }, [call]);
  return (
    <View ref={piece} collapsable={false}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ content: { width: '100%' } });
