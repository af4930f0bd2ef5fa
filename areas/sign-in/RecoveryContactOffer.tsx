import { useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { type Offered, useAccountGaps } from '@/areas/sign-in/recovery-offer/useAccountGaps';
import { ApplicationDisclosure } from '@/components/ApplicationDisclosure';
import { Button } from '@/components/Button';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { storage } from '@/services/http/api-client.service';
import { useAuthStore } from '@/services/session/auth.store';
import type { User } from '@/services/session/signed-in-user';

/** Each part is offered once to an account on this device. While that can't be looked up, nothing is. */
function wasOffered(key: string): boolean {
  try {
    return storage.getString(key) === '1';
  } catch {
    return true;
  }
}

function markOffered(key: string): void {
  try {
    storage.set(key, '1');
  } catch {
    // It is offered once more.
  }
}

/** Offers whoever has just sent a request what their account still lacks. */
export function RecoveryContactOffer({ bookingOwner }: { bookingOwner: string }) {
  const user = useAuthStore((state) => state.user);
  if (user?.id !== bookingOwner) return null;
  return <ReceiptProfileOptions key={user.id} user={user} />;
}

const recoveryMarker = (userId: string) => `dalvenora.recovery-offered.${userId}`;
const profileMarker = (userId: string) => `dalvenora.profile-offered.${userId}`;

function ReceiptProfileOptions({ user }: { user: User }) {
  // What is offered now counts as offered the next time only.
  const [offered] = useState(() => ({
    recovery: wasOffered(recoveryMarker(user.id)),
    profile: wasOffered(profileMarker(user.id)),
  }));
  const [isClosed, setIsClosed] = useState(false);
  if (isClosed || (offered.recovery && offered.profile)) return null;
  return <Options offered={offered} onClose={() => setIsClosed(true)} user={user} />;
}

type OptionsProps = { user: User; offered: Offered; onClose: () => void };

function Options({ user, offered, onClose }: OptionsProps) {
  const router = useRouter();
  const { nameAction, needsAddress, lacksMethod, recovery } = useAccountGaps(user, offered);
  const showsProfile = Boolean(nameAction) || needsAddress || lacksMethod;
  const showsRecovery = recovery !== null;

  useEffect(() => {
    if (showsProfile) markOffered(profileMarker(user.id));
  }, [showsProfile, user.id]);
  useEffect(() => {
    if (showsRecovery) markOffered(recoveryMarker(user.id));
  }, [showsRecovery, user.id]);

  if (!showsProfile && !showsRecovery) return null;

  const follow = (route: string) => () => {
    if (useAuthStore.getState().user?.id !== user.id) return;
    onClose();
    router.push(route);
  };
  const link = (title: string, route: string) => (
    <Button
      key={title}
      appearance="original-blue"
      onPress={follow(route)}
      title={title}
      variant="ghost"
    />
  );

  return (
    <View style={styles.card} testID="receipt-profile-options">
      {showsProfile ? (
        <ApplicationDisclosure title="Finish your profile">
          <Text style={styles.line}>You can also do this later from Account.</Text>
          {nameAction ? link(nameAction, Routes.CUSTOMER.EDIT_PROFILE) : null}
          {needsAddress ? link('Save an address', Routes.CUSTOMER.ADDRESSES) : null}
          {lacksMethod ? link('Add a sign-in method', Routes.AUTH.SIGN_IN_METHODS) : null}
        </ApplicationDisclosure>
      ) : null}
      {recovery ? (
        <View style={styles.recovery} testID="request-recovery-offer">
          <Text style={styles.line}>
            {`Keep a second way to sign in if you lose access to your ${recovery === 'email' ? 'phone' : 'email'}.`}
          </Text>
          <Button
            appearance="original-blue"
            onPress={follow(
              recovery === 'email' ? Routes.AUTH.CHANGE_EMAIL : Routes.AUTH.CHANGE_PHONE,
            )}
            title={recovery === 'email' ? 'Add a recovery email' : 'Add a recovery mobile number'}
            variant="outline"
          />
        </View>
      ) : null}
      <Button appearance="original-blue" onPress={onClose} title="Maybe later" variant="ghost" />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...obBox.card, gap: spacing.sm },
  recovery: { gap: spacing.md },
  line: { ...obType.meta, color: obColors.inkBody },
});
