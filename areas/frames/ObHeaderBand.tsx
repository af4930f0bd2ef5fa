import { type ReactNode, useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { ProfileCircle } from '@/areas/frames/ProfileCircle';
import { BandTitle, bandTitleSize } from '@/components/BandTitle';
import { BrandLockup } from '@/components/BrandLockup';
import { HeaderIconButton } from '@/components/HeaderIconButton';
import { Bell, ChevronLeft } from '@/components/icons';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { homeBellLabel } from '@/constants/home-copy';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { useWordRoom } from '@/hooks/useWordRoom';
import { StatusBar } from '@/platform/status-bar';

const BACK_ICON_SIZE = 26;
const BELL_ICON_SIZE = 24;
const START_GAP = 2;
/** A title that would have to be smaller than this beside the actions stands below them. */
const SMALLEST_BESIDE_ACTIONS = 14;

export type ObHeaderBandProps = {
  /** Stands in front of every test id of the band. */
  idPrefix: string;
  testID?: string;
  insetTop: number;
  gutter: number;
  /** Without a title the band shows the brand, unless this is false. */
  showBrand?: boolean;
  compact?: boolean;
  showWordmark?: boolean;
  /** A slim band: less room, and the emblem alone. */
  collapsed?: boolean;
  title?: string;
  style?: StyleProp<ViewStyle>;
  unreadCount?: number;
  actionsBeforeBell?: ReactNode;
  onBell?: () => void;
  onHelp?: () => void;
  onBack?: () => void;
  backLabel?: string;
};

/** The blue band at the top of every screen of a signed-in customer or Service Provider. */
export function ObHeaderBand({
  idPrefix,
  testID = `${idPrefix}-top-bar`,
  insetTop,
  gutter,
  showBrand = true,
  compact = false,
  showWordmark = true,
  collapsed = false,
  title,
  style,
  unreadCount = 0,
  actionsBeforeBell,
  onBell,
  onHelp,
  onBack,
  backLabel = 'Go back',
}: ObHeaderBandProps) {
  const focused = useScreenFocused();
  const padding = collapsed || title ? 6 : 12;
  // The chevron has room of its own around it, so its target starts further out.
  const paddingLeft = onBack ? Math.max(4, gutter - 10) : gutter;

  const [startWidth, setStartWidth] = useState(Infinity);
  const besideActions = startWidth - (onBack ? obSize.target + START_GAP : 0);
  const wordRoom = useWordRoom(title ?? '', obType.title.fontSize);
  const standsBelow = bandTitleSize(wordRoom, besideActions) < SMALLEST_BESIDE_ACTIONS;
  const bandTitle = title ? <BandTitle testID={`${idPrefix}-band-title`} title={title} /> : null;

  return (
    <View
      testID={testID}
      style={[
        styles.band,
        standsBelow && styles.twoRows,
        style,
        {
          backgroundColor: obColors.blue,
          paddingTop: insetTop + padding,
          paddingBottom: padding,
          paddingRight: gutter,
          paddingLeft,
        },
      ]}
    >
      {focused ? <StatusBar style="light" /> : null}
      <View
        onLayout={({ nativeEvent }) => setStartWidth(nativeEvent.layout.width)}
        style={styles.start}
      >
        {onBack ? (
          <HeaderIconButton label={backLabel} onPress={onBack} testID={`${idPrefix}-back`}>
            <ChevronLeft size={BACK_ICON_SIZE} color={obColors.headerInk} />
          </HeaderIconButton>
        ) : null}
        {standsBelow ? null : bandTitle}
        {!title && showBrand ? (
          <BrandLockup
            tone="onBlue"
            compact={compact || collapsed}
            showWordmark={showWordmark && !collapsed}
            testID={`${idPrefix}-brand`}
            markTestID={`${idPrefix}-brand-mark`}
            wordmarkTestID={`${idPrefix}-wordmark`}
          />
        ) : null}
      </View>
      <View style={styles.actions} testID={`${idPrefix}-band-actions`}>
        {actionsBeforeBell}
        {onBell ? (
          <HeaderIconButton
            count={unreadCount}
            label="Notifications"
            onPress={onBell}
            spoken={homeBellLabel(unreadCount)}
            testID={`${idPrefix}-bell`}
          >
            <Bell size={BELL_ICON_SIZE} color={obColors.headerInk} />
          </HeaderIconButton>
        ) : null}
        <ProfileCircle idPrefix={idPrefix} onHelp={onHelp} />
      </View>
      {standsBelow ? (
        <View style={[styles.below, { paddingLeft: gutter - paddingLeft }]}>{bandTitle}</View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  band: { flexDirection: 'row', alignItems: 'center', columnGap: 8 },
  twoRows: { flexWrap: 'wrap' },
  start: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: START_GAP },
  below: { flexDirection: 'row', width: '100%' },
  actions: { flexShrink: 0, flexDirection: 'row', alignItems: 'center', gap: 4 },
});
