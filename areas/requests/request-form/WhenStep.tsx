import type { Ref } from 'react';
import { View } from 'react-native';

import { REQUEST_WHEN_ERROR } from '@/areas/requests/request-copy';
import { edgeOf, frameStyle } from '@/areas/requests/request-form/edges';
import type { ChangeFields, RequestFields } from '@/areas/requests/request-form/fields';
import { InlineError, neededTag, Step } from '@/areas/requests/request-form/Step';
import { isSlotOffered, type SlotRules } from '@/areas/requests/time-slot-picker/slots';
import { TimeSlotPicker } from '@/areas/requests/TimeSlotPicker';

type WhenStepProps = {
  ref: Ref<View>;
  fields: RequestFields;
  change: ChangeFields;
  rules: SlotRules;
  now: number;
  showErrors: boolean;
  disabled: boolean;
  asapNotice?: string | null;
};

export function WhenStep({
  ref,
  fields: { when, whenMessage },
  change,
  rules,
  now,
  showErrors,
  disabled,
  asapNotice,
}: WhenStepProps) {
  const isDone = isSlotOffered(when, now, rules);
  const message = whenMessage ?? (showErrors && !isDone ? REQUEST_WHEN_ERROR : null);
  return (
    <Step id="when" ref={ref} tag={neededTag(isDone)}>
      <View
        style={frameStyle(edgeOf(isDone, showErrors || whenMessage !== null))}
        testID="request-when-frame"
      >
        <TimeSlotPicker
          {...rules}
          accessibilityLabel="Day and time"
          asapNotice={asapNotice}
          chooseDayHint="Pick a day first."
          dateLabel="Or pick a day"
          disabled={disabled}
          nowMs={now}
          onChange={(slot) => change({ when: slot, whenMessage: null })}
          value={when}
        />
      </View>
      {message ? <InlineError message={message} /> : null}
    </Step>
  );
}
