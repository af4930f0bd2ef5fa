import { useRouter } from 'expo-router';
import type { Ref } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { JobArea } from '@/areas/requests/job-request/useJobArea';
import {
  REQUEST_ADD_ADDRESS,
  REQUEST_ADDRESS_ERROR,
  REQUEST_CHANGE_JOB_ADDRESS,
  REQUEST_PIN_ERROR,
  REQUEST_WHERE_HELPER,
} from '@/areas/requests/request-copy';
import { edgeOf, frameStyle } from '@/areas/requests/request-form/edges';
import { InlineError, neededTag, Step } from '@/areas/requests/request-form/Step';
import { ChevronRight, MapPin } from '@/components/icons';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import type { RequestDraft } from '@/services/requests/request-draft';
import { addressLine } from '@/utils/address-line';

type WhereStepProps = {
  ref: Ref<View>;
  area: JobArea;
  draft: RequestDraft;
  showErrors: boolean;
};

export function WhereStep({ ref, area, draft, showErrors }: WhereStepProps) {
  const router = useRouter();
  const { location, closedHere, isPinMissing, townPlace } = area;
  const isDone = location !== null && !closedHere;
  const summary = addressLine(draft.address, draft.barangay, draft.city, draft.province);
  const addressError = showErrors && !location ? REQUEST_ADDRESS_ERROR : null;
  const message = isPinMissing ? REQUEST_PIN_ERROR : addressError;
  return (
    <Step
      id="where"
      line={
        townPlace
          ? `Choose the exact service address in ${townPlace.cityMunicipality}, ${townPlace.province}.`
          : REQUEST_WHERE_HELPER
      }
      ref={ref}
      tag={neededTag(isDone)}
    >
      <Pressable
        accessibilityLabel={summary ? REQUEST_CHANGE_JOB_ADDRESS : 'Add job address'}
        accessibilityRole="button"
        accessibilityValue={summary ? { text: summary } : undefined}
        onPress={() => router.push(Routes.CUSTOMER.ADDRESS_PICKER)}
        style={({ pressed }) => [
          styles.row,
          frameStyle(edgeOf(isDone, showErrors || isPinMissing || closedHere)),
          pressed && styles.pressed,
        ]}
        testID="job-request-address-picker"
      >
        <View aria-hidden>
          <MapPin color={obColors.action} size={22} />
        </View>
        <Text style={[styles.address, !summary && styles.add]}>
          {summary || REQUEST_ADD_ADDRESS}
        </Text>
        <View aria-hidden>
          <ChevronRight color={obColors.inkMuted} size={20} />
        </View>
      </Pressable>
      {message ? <InlineError message={message} /> : null}
    </Step>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: obSize.button,
  },
  pressed: { backgroundColor: obColors.card },
  address: { ...obType.body, color: obColors.ink, flex: 1 },
  add: { ...obType.bodyStrong, color: obColors.action },
});
