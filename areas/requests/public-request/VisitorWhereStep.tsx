import type { Ref } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { PlacePicker } from '@/areas/places/PlacePicker';
import { ClosedTownNotice } from '@/areas/requests/public-request/ClosedTownNotice';
import { hasStreet } from '@/areas/requests/public-request/place';
import type { ServiceChoiceState } from '@/areas/requests/public-request/useServiceChoice';
import type { RequestPlaceState } from '@/areas/requests/public-request/useRequestPlace';
import { REQUEST_ADD_ADDRESS, REQUEST_ADDRESS_ERROR } from '@/areas/requests/request-copy';
import { edgeOf, frameStyle } from '@/areas/requests/request-form/edges';
import { FormInput } from '@/areas/requests/request-form/FormInput';
import { InlineError, neededTag, Step } from '@/areas/requests/request-form/Step';
import { Button } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

const USE_LOCATION = 'Use my current location';
const NO_POINT_HINT = `Tap "${USE_LOCATION}" above so Service Providers near this town can find your request.`;

type VisitorWhereStepProps = {
  ref: Ref<View>;
  where: RequestPlaceState;
  service: Pick<ServiceChoiceState, 'categoryId' | 'name'>;
  showErrors: boolean;
  /** The request is being sent. */
  disabled: boolean;
};

/** Where the job is, in fields: a visitor has no saved addresses yet. */
export function VisitorWhereStep({
  ref,
  where,
  service,
  showErrors,
  disabled,
}: VisitorWhereStepProps) {
  const { place, point, isComplete, isLocating, note, provinces, towns, closedTown } = where;
  const { province, city, barangay } = place;
  const edge = (isDone: boolean) => (isDone || !showErrors ? 'filled' : 'error');
  const isNamed = province.trim() !== '' && city.trim() !== '';
  // Without lists the names are typed.
  const typesProvince = !provinces.loading && provinces.options.length === 0;
  const typesTown = province.trim() !== '' && !towns.loading && towns.options.length === 0;

  return (
    <Step id="where" ref={ref} tag={neededTag(isComplete)}>
      <View
        style={[styles.box, frameStyle(edgeOf(isComplete, showErrors), spacing.base)]}
        testID="public-request-where"
      >
        <View style={styles.location}>
          <Button
            appearance="original-blue"
            disabled={disabled || isLocating}
            fullWidth={false}
            onPress={() => void where.handleUseLocation()}
            size="sm"
            testID="public-request-use-location"
            title={isLocating ? 'Finding your location...' : USE_LOCATION}
            variant="outline"
          />
          {isLocating ? <ActivityIndicator color={obColors.action} size="small" /> : null}
        </View>
        {note ? (
          <Text accessibilityLiveRegion="polite" style={styles.note}>
            {note}
          </Text>
        ) : null}
        {typesProvince ? (
          <FormInput
            accessibilityLabel="Province"
            edge={edge(province.trim() !== '')}
            maxLength={100}
            onChangeText={(text) => where.typeTown({ province: text })}
            placeholder="Province (for example Cebu)"
            testID="public-request-province-input"
            value={province}
          />
        ) : (
          <PlacePicker
            disabled={disabled}
            label="Province"
            loading={provinces.loading}
            onChange={where.chooseProvince}
            options={provinces.options}
            placeholder={province || undefined}
            testID="public-request-province"
            value={provinces.value}
          />
        )}
        {typesProvince || typesTown ? (
          <FormInput
            accessibilityLabel="City or municipality"
            edge={edge(city.trim() !== '')}
            maxLength={100}
            onChangeText={(text) => where.typeTown({ city: text })}
            placeholder="City or municipality (for example Cebu City)"
            testID="public-request-city-input"
            value={city}
          />
        ) : (
          <PlacePicker
            disabled={disabled || !province.trim()}
            label="City or municipality"
            loading={towns.loading}
            onChange={where.chooseTown}
            options={towns.options}
            placeholder={city || undefined}
            testID="public-request-city"
            value={towns.value}
          />
        )}
        {closedTown ? (
          <ClosedTownNotice place={{ ...place, ...point }} service={service} town={closedTown} />
        ) : null}
        <FormInput
          accessibilityLabel="Barangay"
          edge={edge(barangay.trim() !== '')}
          maxLength={100}
          onChangeText={(text) => where.typeAddress({ barangay: text })}
          placeholder="Barangay (for example Lahug)"
          testID="public-request-barangay"
          value={barangay}
        />
        <FormInput
          accessibilityLabel="House number, street, or landmark"
          autoComplete="street-address"
          edge={edge(hasStreet(place))}
          maxLength={500}
          onChangeText={(text) => where.typeAddress({ addressText: text })}
          placeholder={REQUEST_ADD_ADDRESS}
          testID="public-request-street"
          value={place.addressText}
        />
        {isNamed && !point && !closedTown ? (
          <Text style={styles.note} testID="public-request-coords-hint">
            {NO_POINT_HINT}
          </Text>
        ) : null}
      </View>
      {showErrors && !isComplete && !closedTown ? (
        <InlineError message={REQUEST_ADDRESS_ERROR} />
      ) : null}
    </Step>
  );
}

const styles = StyleSheet.create({
  box: { gap: spacing.md },
  location: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  note: { ...obType.meta, color: obColors.inkBody },
});
