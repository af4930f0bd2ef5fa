import { useRef, useState } from 'react';
import type {
  FlatList,
  LayoutChangeEvent,
  NativeScrollEvent,
  NativeSyntheticEvent,
} from 'react-native';

/** So near to its end the list counts as standing there: about a bubble. */
const END_SHARE = 0.2;

/** Keeps the newest message in view, until somebody scrolls up to read older ones. */
export function useNewestInView<Item>() {
  const listRef = useRef<FlatList<Item>>(null);
  const isFollowing = useRef(true);
  const offset = useRef(0);
  const contentHeight = useRef(0);
  const viewHeight = useRef(0);
  const [isPlaced, setIsPlaced] = useState(false);

  function showNewest(): void {
    if (!isFollowing.current || contentHeight.current === 0 || viewHeight.current === 0) return;
    const end = Math.max(0, contentHeight.current - viewHeight.current);
    listRef.current?.scrollToOffset({ offset: end, animated: false });
    setIsPlaced(true);
  }

  return {
    /** False until the list stands where reading begins: it would be seen jumping there. */
    isPlaced,
    isFollowing: () => isFollowing.current,
    follow(): void {
      isFollowing.current = true;
      showNewest();
    },
    stopFollowing(): void {
      isFollowing.current = false;
    },
    listProps: {
      ref: listRef,
      scrollEventThrottle: 100,
      onContentSizeChange: (_width: number, height: number) => {
        contentHeight.current = height;
        showNewest();
      },
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        viewHeight.current = nativeEvent.layout.height;
        showNewest();
      },
      onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
        const left = contentSize.height - layoutMeasurement.height - contentOffset.y;
        const isAtEnd = left <= layoutMeasurement.height * END_SHARE;
        if (!isAtEnd && contentOffset.y < offset.current - 1) isFollowing.current = false;
        offset.current = contentOffset.y;
      },
      // A long list ends early as long as its last rows aren't drawn; it alone knows when this is the true end.
      onEndReachedThreshold: END_SHARE,
      onEndReached: () => {
        isFollowing.current = true;
      },
    },
  };
}
