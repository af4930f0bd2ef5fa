import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { View } from 'react-native';

import { Button } from '@/components/Button';
import { Input } from '@/components/Input';
import { SectionTitle } from '@/components/SectionTitle';
import { usePress } from '@/hooks/usePress';
import { referralRedeemed } from '@/services/account/programmes.cache';
import { redeemCode } from '@/services/account/referral.service';

/** Takes the code that a friend has given. */
export function UseFriendsCode() {
  const queryClient = useQueryClient();
  const [text, setText] = useState('');
  const code = text.trim().toUpperCase();
  const redeeming = usePress({
    what: 'use a referral code',
    send: redeemCode,
    changed: () => void referralRedeemed(queryClient),
    done: 'Referral code redeemed! A bonus has been added to your wallet.',
    onDone: () => setText(''),
    failed: 'Could not redeem referral code.',
  });

  return (
    <View>
      <SectionTitle title="Have a Referral Code?" />
      <Input
        accessibilityLabel="Referral code"
        appearance="original-blue"
        autoCapitalize="characters"
        autoCorrect={false}
        editable={!redeeming.isBusy}
        maxLength={10}
        onChangeText={setText}
        placeholder="Enter code"
        value={text}
      />
      <Button
        accessibilityLabel="Redeem referral code"
        appearance="original-blue"
        disabled={code === ''}
        loading={redeeming.isBusy}
        onPress={() => redeeming.press(code)}
        title="Redeem"
      />
    </View>
  );
}
