import { View } from 'react-native';

import { FormButtons } from '@/components/FormButtons';
import type { AboutFields, useAboutForm } from '@/areas/provider-tools/public-profile/useAboutForm';
import { Input } from '@/components/Input';

const BIO_LENGTH = 1000;

type AboutFormProps = { fields: AboutFields; form: ReturnType<typeof useAboutForm> };

export function AboutForm({ fields, form }: AboutFormProps) {
  return (
    <View>
      <Input
        appearance="original-blue"
        hint={`${fields.bio.length}/${BIO_LENGTH}`}
        label="Bio"
        maxLength={BIO_LENGTH}
        multiline
        numberOfLines={4}
        onChangeText={(bio) => form.change({ bio })}
        placeholder="What you do and how long you have done it"
        value={fields.bio}
      />
      <Input
        appearance="original-blue"
        error={fields.yearsError}
        hint="Optional. Up to 60."
        keyboardType="number-pad"
        label="Years of experience"
        maxLength={2}
        onChangeText={(years) => form.change({ years, yearsError: undefined })}
        placeholder="5"
        value={fields.years}
      />
      <FormButtons
        isCancelOff={form.isSaving}
        loading={form.isSaving}
        onCancel={form.cancel}
        onPress={form.save}
        title="Save"
      />
    </View>
  );
}
