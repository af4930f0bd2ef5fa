import { Pressable, StyleSheet, Text, View } from 'react-native';

import { invitation, type ReferralAmounts } from '@/areas/account/programmes/referral-words';
import { Clipboard, type IconComponent, Send } from '@/components/icons';
import { obBox, obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { copyText } from '@/platform/clipboard';
import { shareText } from '@/platform/share';
import { showToast } from '@/services/toast.service';

type ReferralCodeCardProps = { code: string; amounts: ReferralAmounts };

/** The customer's own code, to be passed on. */
export function ReferralCodeCard({ code, amounts }: ReferralCodeCardProps) {
  const copy = () =>
    copyText(code).then(
      () => showToast(`Code "${code}" copied to clipboard.`, 'success'),
      () => showToast('Could not copy to clipboard.', 'error'),
    );
  // Whether it was sent, and to whom, is the customer's own business.
  const share = () => shareText(invitation(code, amounts)).catch(() => undefined);
  return (
    <View style={styles.card}>
      <Text style={styles.label}>Your referral code</Text>
      <Text selectable style={styles.code}>
        {code}
      </Text>
      <View style={styles.buttons}>
        <CardButton icon={Clipboard} label="Copy" onPress={copy} spoken="Copy referral code" />
        <CardButton icon={Send} label="Share" onPress={share} spoken="Share referral code" />
      </View>
    </View>
  );
}

type CardButtonProps = { icon: IconComponent; label: string; spoken: string; onPress: () => void };

function CardButton({ icon: Icon, label, spoken, onPress }: CardButtonProps) {
  return (
    <Pressable
      accessibilityLabel={spoken}
      accessibilityRole="button"
      onPress={() => onPress()}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <Icon color={obColors.action} size={18} />
      <Text style={styles.buttonLabel}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { ...obBox.edged, alignItems: 'center', gap: spacing.sm },
  label: { ...obType.tag, color: obColors.inkBody, textAlign: 'center' },
  code: { ...obType.headline, color: obColors.ink, letterSpacing: 3, textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: spacing.md, width: '100%' },
  button: {
    alignItems: 'center',
    backgroundColor: obColors.soft,
    borderRadius: obRadius.button,
    flex: 1,
    flexDirection: 'row',
    gap: spacing.sm,
    justifyContent: 'center',
    minHeight: obSize.button,
    paddingHorizontal: spacing.sm,
  },
  pressed: { opacity: 0.7 },
  buttonLabel: { ...obType.button, color: obColors.action, flexShrink: 1 },
});
