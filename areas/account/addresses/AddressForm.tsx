import { StyleSheet, Text, View } from 'react-native';

import type { Draft } from '@/areas/account/addresses/address-form';
import { ADDRESS_LABELS } from '@/areas/account/addresses/address-labels';
import {
  type AddressFormProps,
  type AddressFormView,
  useAddressForm,
} from '@/areas/account/addresses/useAddressForm';
import { BottomActionBar } from '@/components/BottomActionBar';
import { Button } from '@/components/Button';
import { Chip } from '@/components/Chip';
import { ConfirmModal } from '@/components/ConfirmModal';
import { Check, MapPin, Trash2 } from '@/components/icons';
import { Input, type InputProps } from '@/components/Input';
import { ListRow } from '@/components/ListRow';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Toggle } from '@/components/Toggle';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import type { SavedAddress } from '@/services/places/saved-addresses.service';
import { addressLine } from '@/utils/address-line';

const ADDRESSES_FORM_MAX_WIDTH = 680;
const LONGEST_NAME = 100;
const LONGEST_TEXT = 500;

/** Adds an address, or changes one. */
export function AddressForm(props: AddressFormProps) {
  const { address } = props;
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const form = useAddressForm(props);
  const { draft, change } = form;
  return (
    <>
      <ScreenHeader
        backLabel="Cancel address form"
        onBack={form.leaving.back}
        shellIdPrefix="addresses"
        title={address ? 'Edit address' : 'New address'}
      />
      <RevealingScrollView
        contentContainerStyle={[styles.page, gutter]}
        keyboardShouldPersistTaps="handled"
        style={styles.filling}
      >
        <Labels form={form} />
        <PlaceFields form={form} />
        <Location form={form} />
        <TextField
          accessibilityLabel="Address notes"
          form={form}
          hint="Optional"
          label="Notes"
          maxLength={LONGEST_TEXT}
          multiline
          name="notes"
          numberOfLines={3}
          placeholder="Blue gate beside the sari-sari store"
        />
        <ListRow
          appearance="original-blue"
          right={
            <Toggle
              label="Default address"
              onChange={(isDefault) => change({ isDefault })}
              value={draft.isDefault}
            />
          }
          separator={address !== null}
          testID="address-default-switch"
          title="Default address"
        />
        {address ? (
          <ListRow
            appearance="original-blue"
            destructive
            disabled={form.isSaving}
            icon={Trash2}
            onPress={() => form.askDelete(true)}
            separator={false}
            showChevron={false}
            testID="address-delete"
            title="Delete address"
          />
        ) : null}
      </RevealingScrollView>
      <BottomActionBar testID="address-form-bar">
        <Button
          appearance="original-blue"
          loading={form.isSaving}
          onPress={form.save}
          size="lg"
          title={address ? 'Save' : 'Save address'}
        />
      </BottomActionBar>
      <Questions address={address} form={form} />
    </>
  );
}

type PartProps = { form: AddressFormView };

const Labels = ({ form: { draft, change } }: PartProps) => (
  <View style={styles.labels}>
    <Text style={styles.caption}>Label</Text>
    <View accessibilityLabel="Label" accessibilityRole="radiogroup" style={styles.chips}>
      {ADDRESS_LABELS.map(({ label, icon }) => {
        const isChosen = draft.label === label;
        const Icon = isChosen ? Check : icon;
        return (
          <Chip
            key={label}
            appearance="original-blue"
            icon={<Icon color={isChosen ? obColors.action : obColors.inkBody} size={18} />}
            isChosen={isChosen}
            label={label}
            onPress={() => change({ label })}
            role="radio"
            spoken={`Use ${label} address label`}
            testID={`address-label-${label}`}
          />
        );
      })}
    </View>
  </View>
);

type TextFieldProps = PartProps & InputProps & { name: Exclude<keyof Draft, 'isDefault'> };

const TextField = ({ form: { draft, change }, name, ...field }: TextFieldProps) => (
  <Input
    appearance="original-blue"
    maxLength={LONGEST_NAME}
    onChangeText={(text) => change({ [name]: text })}
    testID={`address-${name}`}
    value={draft[name] ?? ''}
    {...field}
  />
);

function PlaceFields({ form }: PartProps) {
  const { isPhone } = useResponsive();
  const cell = !isPhone && styles.filling;
  return (
    <>
      <TextField
        form={form}
        label="Full address"
        maxLength={LONGEST_TEXT}
        name="fullAddress"
        placeholder="House no., street, subdivision"
        testID="address-full"
      />
      <View style={!isPhone && styles.sideBySide}>
        <View style={cell}>
          <TextField form={form} label="Barangay" name="barangay" placeholder="Brgy. Lahug" />
        </View>
        <View style={cell}>
          <TextField form={form} label="City or municipality" name="city" placeholder="Cebu City" />
        </View>
      </View>
      <TextField form={form} label="Province" name="province" placeholder="Cebu" />
    </>
  );
}

/** The pin comes from the phone: it belongs where the customer stands. */
function Location({ form }: PartProps) {
  const { canLocate, isLocating, pinLine } = form;
  return (
    <View style={styles.location}>
      <Text style={styles.caption}>Location</Text>
      {canLocate ? (
        <ListRow
          accessibilityLabel={isLocating ? undefined : 'Use current location for saved address'}
          appearance="original-blue"
          disabled={isLocating}
          icon={MapPin}
          onPress={form.locate}
          separator={false}
          showChevron={false}
          testID="address-use-location"
          title={isLocating ? 'Finding your location…' : 'Use current location'}
        />
      ) : (
        <ListRow
          appearance="original-blue"
          icon={MapPin}
          separator={false}
          title="Location is not available on this device"
        />
      )}
      <Text
        accessibilityLiveRegion="polite"
        style={[styles.line, pinLine.isWarning && styles.warning]}
        testID="address-pin-line"
      >
        {pinLine.text}
      </Text>
      {form.canJoinWaitlist ? (
        <Button
          appearance="original-blue"
          onPress={form.joinWaitlist}
          style={styles.waitlist}
          title="Join the waiting list"
          variant="outline"
        />
      ) : null}
    </View>
  );
}

type QuestionsProps = PartProps & { address: SavedAddress | null };

function Questions({ address, form }: QuestionsProps) {
  return (
    <>
      <ConfirmModal
        confirmLabel="Delete"
        destructive
        message={addressLine(
          address?.fullAddress,
          address?.barangay,
          address?.city,
          address?.province,
        )}
        onCancel={() => form.askDelete(false)}
        onConfirm={form.confirmDelete}
        title="Delete this address?"
        visible={form.isDeleteAsked}
      />
      <ConfirmModal
        cancelLabel="Keep editing"
        confirmLabel="Discard"
        destructive
        message="Your typed address details have not been saved yet."
        title="Discard unsaved address?"
        {...form.leaving.question}
      />
    </>
  );
}

const styles = StyleSheet.create({
  filling: { flex: 1 },
  page: {
    alignSelf: 'center',
    maxWidth: ADDRESSES_FORM_MAX_WIDTH,
    paddingVertical: spacing.base,
    width: '100%',
  },
  caption: { ...obType.metaStrong, color: obColors.ink },
  labels: { gap: spacing.sm, marginBottom: spacing.base },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  sideBySide: { flexDirection: 'row', gap: spacing.md },
  location: { gap: spacing.xs, marginBottom: spacing.lg },
  waitlist: { marginTop: spacing.sm },
  line: { ...obType.meta, color: obColors.inkBody },
  warning: { color: obColors.oatInk },
});
