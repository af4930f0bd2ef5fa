import { StyleSheet, Text, View } from 'react-native';

import { AreaAddressFinder } from '@/areas/places/AreaAddressFinder';
import { AreaResultCard } from '@/areas/places/area-check/AreaResultCard';
import { useAreaCheck, type AreaCheckOptions } from '@/areas/places/area-check/useAreaCheck';
import { PlacePicker } from '@/areas/places/PlacePicker';
import { useMayJoinWaitlist } from '@/areas/places/useWaitlistFormConfig';
import { Button } from '@/components/Button';
import { ColumnInput } from '@/components/ColumnInput';
import { FormError } from '@/components/FormError';
import { RetryLine } from '@/components/RetryLine';
import { Revealed } from '@/components/RevealingScrollView';
import { TextLink } from '@/components/TextLink';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';

type AreaCheckStepProps = AreaCheckOptions & { openActionLabel?: string };

/**
 * Tells people whether the service is open where they are, before they do anything else. They say where by their
 * location, by the name of the town or from the lists; the caller decides where they go from there.
 */
export function AreaCheckStep({
  openActionLabel = 'Create your account',
  ...options
}: AreaCheckStepProps) {
  const { role } = options;
  const step = useAreaCheck(options);
  const { places, province, cityId, work, result } = step;
  const listOpen = useMayJoinWaitlist(role);
  const servicePicked = options.serviceSlug !== undefined;
  const locationOnTop = !servicePicked || role === 'provider';
  const isBusy = work !== null;
  const isLocating = work === 'locating';
  const locationInCard = !locationOnTop && result?.kind === 'needs-pin';
  const stopLink = isLocating ? (
    <TextLink
      appearance="original-blue"
      text="Stop finding my location"
      onPress={step.stopLocating}
    />
  ) : null;
  const locationButton = (
    <View>
      <Button
        appearance="original-blue"
        title="Use my location"
        variant={locationOnTop ? 'outline' : 'primary'}
        loading={isLocating}
        disabled={isBusy}
        onPress={step.checkHere}
      />
      {stopLink}
    </View>
  );

  return (
    <View style={styles.block} testID="area-check">
      {locationOnTop ? (
        <>
          {locationButton}
          <View style={styles.or}>
            <View style={styles.line} />
            <Text style={styles.orText}>Or choose your place</Text>
            <View style={styles.line} />
          </View>
        </>
      ) : null}
      <AreaAddressFinder
        key={`${role} ${province} ${cityId}`}
        disabled={isBusy}
        onSelect={step.chooseTown}
      />
      <PlacePicker
        label="Province"
        value={province}
        options={places.provinceOptions}
        loading={places.provincesLoading}
        disabled={isBusy}
        error={step.errors.province}
        onChange={step.chooseProvince}
        testID="area-check-province"
      />
      <PlacePicker
        label="City or municipality"
        value={cityId}
        options={places.cityOptions}
        loading={places.citiesLoading}
        disabled={!province || isBusy}
        error={step.errors.city}
        onChange={step.chooseCity}
        testID="area-check-city"
      />
      <View style={styles.notListed}>
        <TextLink
          appearance="original-blue"
          role="link"
          text="My town is not listed"
          disabled={isBusy}
          onPress={step.checkHere}
          testID="area-check-not-listed"
        />
        {locationOnTop || locationInCard ? null : stopLink}
      </View>
      {step.hasBarangay ? (
        <ColumnInput
          label="Barangay (optional)"
          autoComplete="off"
          maxLength={100}
          value={step.barangay}
          onChangeText={step.setBarangay}
          testID="area-check-barangay"
        />
      ) : null}
      {places.failed ? (
        <RetryLine text="Couldn't load the list of places." onRetry={places.retry} />
      ) : null}
      {result ? null : (
        <Button
          appearance="original-blue"
          title="Check my area"
          loading={work === 'checking'}
          disabled={isBusy}
          onPress={step.checkChoice}
        />
      )}
      <FormError appearance="original-blue" key={step.problem} text={step.problem} />
      {result ? (
        <Revealed key={result.kind}>
          <AreaResultCard
            kind={result.kind}
            place={result.place}
            role={role}
            servicePicked={servicePicked}
            openActionLabel={openActionLabel}
            locationButton={locationInCard ? locationButton : null}
            listOpen={listOpen}
            isBusy={isBusy}
            onGoOn={step.goOn}
          />
        </Revealed>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.base },
  or: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  line: { backgroundColor: obColors.line, flex: 1, height: borderWidth.thin },
  orText: { ...obType.meta, color: obColors.inkBody, flexShrink: 1 },
  notListed: {
    alignItems: 'center',
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
  },
});
