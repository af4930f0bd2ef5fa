import { StyleSheet, View } from 'react-native';

import { FormActions } from '@/areas/plans/projects/FormActions';
import { PROJECT_DOCUMENT_TYPES } from '@/areas/plans/projects/project-words';
import type { AttachingImage } from '@/areas/plans/projects/useAttachImage';
import { Chip } from '@/components/Chip';
import { ColumnInput } from '@/components/ColumnInput';
import { NamedBox } from '@/components/NamedBox';
import { Revealed } from '@/components/RevealingScrollView';
import { obRadius } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Image } from '@/platform/image';

export function AttachImageForm({ attaching }: { attaching: AttachingImage }) {
  const { image, change, isBusy } = attaching;
  return (
    <Revealed>
      <NamedBox accessibilityLabel="Attach private project planning image" style={styles.form}>
        <ColumnInput
          accessibilityLabel="Planning image label"
          editable={!isBusy}
          maxLength={160}
          onChangeText={(label) => change({ label })}
          placeholder="Label (e.g. Ground-floor plan)"
          value={image.label}
        />
        <View
          accessibilityLabel="Planning image type"
          accessibilityRole="radiogroup"
          style={styles.types}
        >
          {PROJECT_DOCUMENT_TYPES.map(({ value, label }) => (
            <Chip
              key={value}
              appearance="original-blue"
              disabled={isBusy}
              isChosen={value === image.docType}
              label={label}
              onPress={() => change({ docType: value })}
              role="radio"
              spoken={`Planning image type ${label}`}
            />
          ))}
        </View>
        {image.uri ? (
          <Image
            accessibilityLabel="Selected planning image preview"
            accessible
            contentFit="cover"
            source={{ uri: image.uri }}
            style={styles.preview}
          />
        ) : null}
        <FormActions
          isBusy={isBusy}
          other={
            image.uri
              ? {
                  title: 'Replace image',
                  spoken: 'Replace selected planning image',
                  onPress: attaching.pick,
                }
              : { title: 'Choose image', spoken: 'Choose planning image', onPress: attaching.pick }
          }
          send={{
            title: 'Attach image',
            spoken: 'Attach private planning image',
            onPress: attaching.attach,
            isReady: attaching.isReady,
          }}
        />
      </NamedBox>
    </Revealed>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.md },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  preview: { borderRadius: obRadius.photo, height: 180, width: '100%' },
});
