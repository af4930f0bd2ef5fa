import { StyleSheet, View } from 'react-native';

import type { AboutFields, useAboutForm } from '@/areas/provider-tools/public-profile/useAboutForm';
import { Button } from '@/components/Button';
import { Input } from '@/components/Input';
import { spacing } from '@/components/theme/tokens';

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
      <View style={styles.actions}>
        <Button
          appearance="original-blue"
          disabled={form.isSaving}
          fullWidth={false}
          onPress={form.cancel}
          style={styles.action}
          title="Cancel"
          variant="secondary"
        />
        <Button
          appearance="original-blue"
          fullWidth={false}
          loading={form.isSaving}
          onPress={form.save}
          style={styles.action}
          title="Save"
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Side by side as long as the words have room.
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  action: { flexGrow: 1 },
});
