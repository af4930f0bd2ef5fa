import { useState } from 'react';
import { ScrollView, View } from 'react-native';

import { DocumentDateField } from '@/components/DocumentDateField';
import { Input } from '@/components/Input';
import { OTPInput } from '@/components/OTPInput';
import { PhoneInput } from '@/components/PhoneInput';
import { SectionTitle } from '@/components/SectionTitle';

export default function Fields() {
  const [code, setCode] = useState('123');
  const [phone, setPhone] = useState('9171234567');
  const [day, setDay] = useState<string | null>('2031-01-15');
  return (
    <ScrollView contentContainerStyle={{ padding: 16 }}>
      {(['default', 'original-blue'] as const).map((appearance) => (
        <View key={appearance}>
          <SectionTitle title={appearance} />
          <Input
            label="Name"
            placeholder="Your name"
            hint="As on your ID"
            appearance={appearance}
          />
          <Input
            label="E-mail"
            value="ana@"
            error="Enter a whole address."
            appearance={appearance}
          />
          <Input
            label="Account"
            value="Not to be changed"
            editable={false}
            appearance={appearance}
          />
          <Input
            label="Notes"
            multiline
            numberOfLines={3}
            placeholder="What should we know?"
            appearance={appearance}
          />
          <View style={{ gap: 12, marginBottom: 16 }}>
            <PhoneInput
              label="Mobile number"
              value={phone}
              onChange={setPhone}
              appearance={appearance}
              testID="phone"
            />
            <PhoneInput value="" onChange={() => {}} appearance={appearance} />
            <PhoneInput value="917" onChange={() => {}} errorVisible appearance={appearance} />
          </View>
          <DocumentDateField
            label="Expiry date"
            value={day}
            onChange={setDay}
            appearance={appearance}
            testID="day"
          />
          <DocumentDateField
            label="Expired"
            value="2020-02-01"
            onChange={() => {}}
            appearance={appearance}
          />
        </View>
      ))}
      <OTPInput value={code} onChange={setCode} />
      <View style={{ height: 12 }} />
      <OTPInput value="12" onChange={() => {}} error length={4} />
      <View style={{ height: 12 }} />
      <OTPInput value="1234" onChange={() => {}} error length={4} />
    </ScrollView>
  );
}
