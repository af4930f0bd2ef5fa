import { PlacePicker } from '@/areas/places/PlacePicker';
import type { WaitlistFormState } from '@/areas/waiting-list/waitlist-form/useWaitlistForm';
import { ColumnInput } from '@/components/ColumnInput';
import { RetryLine } from '@/components/RetryLine';
import { StatusLine } from '@/components/StatusLine';

type PlaceFieldsProps = {
  form: WaitlistFormState;
  /** Says so when the chosen town turns out to be open. */
  hintsAtOpenTown: boolean;
};

export function PlaceFields({ form, hintsAtOpenTown }: PlaceFieldsProps) {
  const { places, province, city, errors } = form;
  return (
    <>
      <PlacePicker
        label="Province"
        value={province}
        options={places.provinceOptions}
        loading={places.provincesLoading}
        error={errors.province}
        onChange={form.chooseProvince}
        testID="waitlist-province"
      />
      <PlacePicker
        label="City or municipality"
        value={city?.id}
        options={places.cityOptions}
        loading={places.citiesLoading}
        disabled={!province}
        error={errors.city}
        onChange={form.chooseCity}
        testID="waitlist-city"
      />
      {places.failed ? (
        <RetryLine text="Couldn't load the list of places." onRetry={places.retry} />
      ) : null}
      {hintsAtOpenTown && city?.open ? (
        <StatusLine>
          {`Dalvenora is already open in ${city.name}. You can create an account instead.`}
        </StatusLine>
      ) : null}
      <ColumnInput
        label="Barangay (optional)"
        autoComplete="off"
        maxLength={100}
        value={form.fields.barangay}
        onChangeText={(barangay) => form.edit({ barangay })}
        testID="waitlist-barangay"
      />
    </>
  );
}
