import type { ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { Avatar } from '@/components/Avatar';
import { BrandLockup } from '@/components/BrandLockup';
import { BRAND_BLUE, BrandMark } from '@/components/BrandMark';
import { EmptyState } from '@/components/EmptyState';
import { ErrorState } from '@/components/ErrorState';
import { LazyImage } from '@/components/LazyImage';
import { ObAvatar } from '@/components/ObAvatar';
import { OfflineBanner } from '@/components/OfflineBanner';
import { PaginationLoader } from '@/components/PaginationLoader';
import { PulsingDot } from '@/components/PulsingDot';
import { SkeletonCard } from '@/components/Skeleton';
import { colors } from '@/components/theme/tokens';

const PHOTO =
  'data:image/svg+xml,' +
  encodeURIComponent(
    '<svg xmlns="http://www.w3.org/2000/svg" width="90" height="60"><rect width="90" height="60" fill="#7ab"/><circle cx="45" cy="30" r="20" fill="#fc8"/></svg>',
  );
const LONG =
  'Something went wrong on our side while we were reading the list of your requests. It is not your phone.';
const nothing = () => {};

function Line({ children, dark = false }: { children: ReactNode; dark?: boolean }) {
  return (
    <View
      style={{
        alignItems: 'center',
        backgroundColor: dark ? BRAND_BLUE : undefined,
        flexDirection: 'row',
        flexWrap: 'wrap',
        gap: 12,
        padding: 12,
      }}
    >
      {children}
    </View>
  );
}

/** Brand marks, avatars, and what a screen shows without ordinary content. */
export default function States() {
  return (
    <View style={{ flex: 1 }}>
      <ScrollView contentContainerStyle={{ paddingBottom: 24, paddingTop: 48 }}>
        <Line>
          {[24, 40, 48, 125].map((size) => (
            <BrandMark key={size} size={size} tone="onLight" />
          ))}
          <BrandLockup />
          <BrandLockup compact />
          <View style={{ width: 130 }}>
            <BrandLockup />
          </View>
        </Line>
        <Line dark>
          {[24, 40, 48, 125].map((size) => (
            <BrandMark key={size} size={size} tone="onDark" />
          ))}
          <BrandLockup tone="onBlue" />
          <BrandLockup compact showWordmark={false} tone="onBlue" />
        </Line>
        <Line>
          {[36, 40, 56, 76].map((size) => (
            <Avatar key={size} name="Ana Lim" size={size} />
          ))}
          <Avatar name="Ana Lim" uri={PHOTO} />
          <Avatar name="Ana Lim" uri="http://localhost:1/missing.jpg" />
          {[32, 44, 48, 96].map((size) => (
            <ObAvatar key={size} name="24 Hour Aircon" size={size} />
          ))}
          <ObAvatar name="Ana Lim" uri={PHOTO} />
          <PulsingDot />
          <PulsingDot size={8} />
        </Line>
        <Line>
          <LazyImage containerStyle={{ borderRadius: 12, height: 80, width: 120 }} source={PHOTO} />
          <LazyImage containerStyle={{ borderRadius: 12, height: 80, width: 120 }} />
        </Line>
        <View style={{ padding: 16 }}>
          <SkeletonCard />
        </View>
        <EmptyState title="No bookings yet" />
        <EmptyState
          actionLabel="Find a service"
          description="When you book a service, you can follow it here from the first message to the review."
          onAction={nothing}
          title="No bookings yet"
        />
        <EmptyState
          actionLabel="Find a service"
          appearance="original-blue"
          description="When you book a service, you can follow it here."
          onAction={nothing}
          title="No bookings yet"
        />
        <ErrorState message={LONG} onRetry={nothing} />
        <ErrorState appearance="original-blue" compact message={LONG} onRetry={nothing} />
        {(['notYet', 'closed', 'done'] as const).map((notice) => (
          <ErrorState
            key={notice}
            compact
            message="A plain notice."
            notice={notice}
            title={`Notice ${notice}`}
          />
        ))}
        <PaginationLoader hasMore loading />
        <PaginationLoader hasMore={false} loading={false} />
        <Text style={{ color: colors.textTertiary, textAlign: 'center' }}>End</Text>
      </ScrollView>
      <OfflineBanner />
    </View>
  );
}
