import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useMissingDetails } from '@/areas/account/still-needed/useMissingDetails';
import { findsYou, onlyTheyAddress, STILL_NEEDED_WORDS } from '@/areas/account/still-needed/words';
import { Button } from '@/components/Button';
import { ChoiceSheet } from '@/components/ChoiceSheet';
import { FIRST_NAME, LAST_NAME } from '@/components/field-kinds';
import { FormError } from '@/components/FormError';
import { Input } from '@/components/Input';
import { ObStatusTag } from '@/components/ObStatusTag';
import { OTPInput } from '@/components/OTPInput';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import type {
  AccountRequirement,
  RequirementMoment,
} from '@/services/account/account-requirements.service';
import { formatPHPhone } from '@/utils/ph-phone';

type StillNeededSheetProps = {
  visible: boolean;
  moment: RequirementMoment;
  missing: readonly AccountRequirement[];
  /** The booking that the house and street belong to. */
  bookingId?: string;
  providerName?: string | null;
  actionLabel: string;
  /** Everything is saved: the caller repeats what was refused. */
  onDone: () => void;
  onClose: () => void;
};

/** Asks for exactly the details that the service wants before it goes on. */
export function StillNeededSheet({ visible, onClose, ...details }: StillNeededSheetProps) {
  return (
    <ChoiceSheet
      onClose={onClose}
      testID="still-needed-sheet"
      title={STILL_NEEDED_WORDS.title}
      visible={visible}
    >
      {visible ? <Details key={details.missing.join()} onClose={onClose} {...details} /> : null}
    </ChoiceSheet>
  );
}

type Form = ReturnType<typeof useMissingDetails>;

function Details({
  moment,
  missing,
  bookingId,
  providerName,
  actionLabel,
  onDone,
  onClose,
}: Omit<StillNeededSheetProps, 'visible'>) {
  const router = useRouter();
  const form = useMissingDetails({ missing, bookingId, onDone });
  const { asks } = form;
  const isForId = moment === 'apply';
  const setPassword = () => {
    onClose();
    router.push({ pathname: Routes.AUTH.PROVE, params: { intent: 'set_password' } });
  };

  return (
    <RevealingScrollView keyboardShouldPersistTaps="handled" style={styles.scroll}>
      <View style={styles.content}>
        <Text style={styles.text}>{STILL_NEEDED_WORDS.why[moment]}</Text>
        <View>
          {asks.firstName ? (
            <Input
              {...FIRST_NAME}
              appearance="original-blue"
              hint={isForId ? STILL_NEEDED_WORDS.idHint : undefined}
              label={STILL_NEEDED_WORDS.firstName}
              onChangeText={form.setFirstName}
              testID="still-needed-first-name"
              value={form.firstName}
            />
          ) : null}
          {asks.lastName ? (
            <Input
              {...LAST_NAME}
              appearance="original-blue"
              hint={isForId ? STILL_NEEDED_WORDS.idHint : STILL_NEEDED_WORDS.receiptHint}
              label={STILL_NEEDED_WORDS.lastName}
              onChangeText={form.setLastName}
              testID="still-needed-last-name"
              value={form.lastName}
            />
          ) : null}
          {asks.mobile ? (
            <View style={styles.mobile} testID="still-needed-mobile">
              <MobileGroup form={form} />
            </View>
          ) : null}
          {asks.house ? (
            <Input
              appearance="original-blue"
              autoComplete="street-address"
              hint={findsYou(providerName)}
              label={STILL_NEEDED_WORDS.houseStreet}
              maxLength={500}
              onChangeText={form.setHouseStreet}
              placeholder={STILL_NEEDED_WORDS.houseStreetPlaceholder}
              testID="still-needed-house-street"
              value={form.houseStreet}
            />
          ) : null}
        </View>
        {asks.password ? (
          <>
            <Text style={styles.text}>{STILL_NEEDED_WORDS.password}</Text>
            <Button
              appearance="original-blue"
              fullWidth={false}
              onPress={setPassword}
              size="sm"
              title={STILL_NEEDED_WORDS.setPassword}
              variant="outline"
            />
          </>
        ) : null}
        {asks.house ? (
          <View style={styles.reassurance}>
            <Text style={styles.reassuranceText}>{onlyTheyAddress(providerName)}</Text>
          </View>
        ) : null}
        <FormError appearance="original-blue" testID="still-needed-error" text={form.error} />
        <Button
          appearance="original-blue"
          disabled={asks.password}
          loading={form.isBusy}
          onPress={form.save}
          size="lg"
          title={actionLabel}
        />
        <Button
          appearance="original-blue"
          onPress={onClose}
          title={STILL_NEEDED_WORDS.notNow}
          variant="ghost"
        />
      </View>
    </RevealingScrollView>
  );
}

function MobileGroup({ form }: { form: Form }) {
  const { mobile, sentTo, code, codeLength, isBusy, isConfirmed } = form;
  if (isConfirmed) {
    return (
      <View style={styles.confirmed} testID="still-needed-mobile-confirmed">
        <Text style={styles.number}>{formatPHPhone(sentTo ?? mobile)}</Text>
        <ObStatusTag label={STILL_NEEDED_WORDS.confirmed} tone="success" />
      </View>
    );
  }
  if (sentTo === null) {
    return (
      <>
        <Input
          appearance="original-blue"
          autoComplete="tel"
          hint={STILL_NEEDED_WORDS.mobileHint}
          keyboardType="phone-pad"
          label={STILL_NEEDED_WORDS.mobile}
          onChangeText={form.setMobile}
          placeholder="0917 123 4567"
          testID="still-needed-mobile-number"
          value={mobile}
        />
        <Button
          appearance="original-blue"
          disabled={isBusy}
          fullWidth={false}
          onPress={form.sendCode}
          size="sm"
          title={STILL_NEEDED_WORDS.sendCode}
          variant="outline"
        />
      </>
    );
  }
  return (
    <View style={styles.code}>
      <Text style={styles.codeLabel}>{STILL_NEEDED_WORDS.code}</Text>
      <Text style={styles.text}>Sent to {formatPHPhone(sentTo)}.</Text>
      <OTPInput length={codeLength} onChange={form.setCode} value={code} />
      <Text style={styles.text}>{STILL_NEEDED_WORDS.codeTip}</Text>
      <Button
        appearance="original-blue"
        disabled={isBusy || code.length < codeLength}
        fullWidth={false}
        onPress={form.confirmCode}
        size="sm"
        title={STILL_NEEDED_WORDS.confirmCode}
        variant="outline"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 1, maxHeight: 640 },
  content: { gap: spacing.md, paddingBottom: spacing.sm, paddingHorizontal: spacing.base },
  text: { ...obType.meta, color: obColors.inkBody },
  mobile: { marginBottom: spacing.base },
  code: { gap: spacing.md },
  codeLabel: { ...obType.bodyStrong, color: obColors.ink },
  confirmed: {
    alignItems: 'center',
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.md,
    minHeight: obSize.target,
  },
  number: { ...obType.bodyStrong, color: obColors.ink },
  reassurance: {
    backgroundColor: obColors.sage,
    borderRadius: obRadius.field,
    padding: spacing.md,
  },
  reassuranceText: { ...obType.meta, color: obColors.sageInk },
});
