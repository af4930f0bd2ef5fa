import type { UseQueryResult } from '@tanstack/react-query';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { NO_PIN_LINE } from '@/areas/account/addresses/address-form';
import { addressIcon } from '@/areas/account/addresses/address-labels';
import { BottomActionBar } from '@/components/BottomActionBar';
import { Button } from '@/components/Button';
import { EmptyState } from '@/components/EmptyState';
import { ErrorState } from '@/components/ErrorState';
import { MapPin } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { LoadingBlock } from '@/components/LoadingBlock';
import { ObStatusTag } from '@/components/ObStatusTag';
import { RetryCard } from '@/components/RetryLine';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import { hasPin, type SavedAddress } from '@/services/places/saved-addresses.service';
import { addressLine } from '@/utils/address-line';

const MAX_SAVED_ADDRESSES = 10;
const ADDRESSES_COLUMN_MAX_WIDTH = 1080;
const ONE_COLUMN_MAX_WIDTH = 680;
/** From this width on the addresses stand two in a line. */
const ROOM_FOR_TWO = 900;

const LOAD_FAILED = "Couldn't load your addresses";
const RETRY_SPOKEN = 'Retry loading addresses';

type AddressListProps = {
  saved: UseQueryResult<SavedAddress[]>;
  onAdd: () => void;
  onOpen: (address: SavedAddress) => void;
};

export function AddressList({ saved, onAdd, onOpen }: AddressListProps) {
  const addresses = saved.data;
  const readAgain = () => void saved.refetch();
  return (
    <>
      <ScreenHeader
        backLabel="Go back from addresses"
        fallback={Routes.TABS.PROFILE}
        shellIdPrefix="addresses"
        title="My addresses"
      />
      {addresses?.length ? (
        <Filled
          addresses={addresses}
          onAdd={onAdd}
          onOpen={onOpen}
          onRetry={saved.isRefetchError && !saved.isFetching ? readAgain : null}
        />
      ) : addresses ? (
        <EmptyState
          actionLabel="Add address"
          appearance="original-blue"
          icon={<MapPin color={obColors.inkMuted} size={40} />}
          onAction={onAdd}
          title="No saved addresses"
        />
      ) : saved.isError ? (
        <ErrorState
          actionAccessibilityLabel={RETRY_SPOKEN}
          appearance="original-blue"
          onRetry={readAgain}
          title={LOAD_FAILED}
        />
      ) : (
        <LoadingBlock name="Loading addresses" isPage style={styles.page} />
      )}
    </>
  );
}

type FilledProps = Omit<AddressListProps, 'saved'> & {
  addresses: readonly SavedAddress[];
  /** Where they couldn't be read again. */
  onRetry: (() => void) | null;
};

function Filled({ addresses, onAdd, onOpen, onRetry }: FilledProps) {
  const { width, isPhone } = useResponsive();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const isFull = addresses.length >= MAX_SAVED_ADDRESSES;
  const areCards = width >= ROOM_FOR_TWO && addresses.length > 1;
  const maxWidth = width >= ROOM_FOR_TWO ? ADDRESSES_COLUMN_MAX_WIDTH : ONE_COLUMN_MAX_WIDTH;
  return (
    <>
      <ScrollView
        accessibilityLabel="Saved addresses"
        contentContainerStyle={[styles.page, gutter, !isPhone && [styles.wide, { maxWidth }]]}
        style={styles.filling}
        testID="addresses-list"
      >
        {onRetry ? <RetryCard onRetry={onRetry} spoken={RETRY_SPOKEN} text={LOAD_FAILED} /> : null}
        <View style={areCards && styles.cards}>
          {addresses.map((address, index) => (
            <AddressRow
              key={address.id}
              address={address}
              isCard={areCards}
              isLast={index === addresses.length - 1}
              onPress={() => onOpen(address)}
            />
          ))}
        </View>
        {isFull ? (
          <Text style={styles.limit} testID="addresses-limit">
            {`You can save up to ${MAX_SAVED_ADDRESSES} addresses.`}
          </Text>
        ) : null}
      </ScrollView>
      {isFull ? null : (
        <BottomActionBar testID="addresses-add-bar">
          <Button appearance="original-blue" onPress={onAdd} size="lg" title="Add address" />
        </BottomActionBar>
      )}
    </>
  );
}

type AddressRowProps = {
  address: SavedAddress;
  isCard: boolean;
  isLast: boolean;
  onPress: () => void;
};

function AddressRow({ address, isCard, isLast, onPress }: AddressRowProps) {
  const { id, label, isDefault, fullAddress } = address;
  const line = addressLine(fullAddress, address.barangay, address.city, address.province);
  const isPinned = hasPin(address);
  const spoken = [
    label,
    line,
    isDefault && 'default address',
    !isPinned && 'no pin yet, needed before booking here',
  ];
  return (
    <ListRow
      accessibilityHint="Opens the address to edit or delete"
      accessibilityLabel={spoken.filter(Boolean).join(', ')}
      appearance="original-blue"
      icon={addressIcon(label)}
      onPress={onPress}
      right={isDefault ? <ObStatusTag label="Default" tone="soft" /> : undefined}
      separator={!isCard && !isLast}
      style={isCard && styles.card}
      subtitle={isPinned ? line : `${NO_PIN_LINE} ${line}`}
      testID={`address-row-${id}`}
      title={label}
    />
  );
}

const styles = StyleSheet.create({
  filling: { flex: 1 },
  page: { paddingBottom: spacing.xl, paddingTop: spacing.base },
  wide: { alignSelf: 'center', width: '100%' },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  card: {
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    flexBasis: '48%',
    flexGrow: 1,
    paddingHorizontal: spacing.base,
  },
  limit: { ...obType.meta, color: obColors.inkBody, paddingTop: spacing.base },
});
