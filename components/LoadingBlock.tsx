import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

import { SkeletonCard } from '@/components/Skeleton';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';

type LoadingBlockProps = {
  /** What a screen reader says of it. */
  name: string;
  cards?: number;
  /** In place of the cards: the outline of what will stand there. */
  children?: ReactNode;
  /** Nothing around it keeps it from the edges of the screen. */
  isPage?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** Stands in for what is being loaded. */
export function LoadingBlock({
  name,
  cards = 2,
  children,
  isPage,
  style,
  testID,
}: LoadingBlockProps) {
  const gutter = usePhoneGutter();
  return (
    <View
      accessibilityLabel={name}
      accessible
      aria-busy
      style={[isPage && { paddingHorizontal: gutter, paddingVertical: gutter }, style]}
      testID={testID}
    >
      {children ?? Array.from({ length: cards }, (_, index) => <SkeletonCard key={index} />)}
    </View>
  );
}
