import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { View } from 'react-native';

import { Button } from '@/components/Button';
import { Input } from '@/components/Input';
import { SectionTitle } from '@/components/SectionTitle';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { referralRedeemed } from '@/services/account/programmes.cache';
import { redeemCode } from '@/services/account/referral.service';
import { getErrorMessage } from '@/services/http/error-message';
import { showToast } from '@/services/toast.service';

/** Takes the code that a friend has given. */
export function UseFriendsCode() {
  const queryClient = useQueryClient();
  const { isBusy, run } = useOneAtATime();
  const [text, setText] = useState('');
  const code = text.trim().toUpperCase();

  const redeem = () =>
    run(async () => {
      try {
        await redeemCode(code);
        setText('');
        showToast('Referral code redeemed! A bonus has been added to your wallet.', 'success');
      } catch (error) {
        showToast(getErrorMessage(error, 'Could not redeem referral code.'), 'error');
      }
      // Also after a failure: it may have been taken all the same.
      void referralRedeemed(queryClient);
    });

  return (
    <View>
      <SectionTitle title="Have a Referral Code?" />
      <Input
        accessibilityLabel="Referral code"
        appearance="original-blue"
        autoCapitalize="characters"
        autoCorrect={false}
        editable={!isBusy}
        maxLength={10}
        onChangeText={setText}
        placeholder="Enter code"
        value={text}
      />
      <Button
        accessibilityLabel="Redeem referral code"
        appearance="original-blue"
        disabled={code === ''}
        loading={isBusy}
        onPress={() => void redeem()}
        title="Redeem"
      />
    </View>
  );
}
