import { StyleSheet, Text, View } from 'react-native';

import { serviceSlotIdFor } from '@/areas/catalogue/photo-slots';
import { CatalogSlotPhoto } from '@/areas/catalogue/SlotPhoto';
import { keepLastWordsTogether, REQUEST_INVITE } from '@/areas/requests/request-copy';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';
import type { CategoryPhoto } from '@/services/requests/request-draft';

type ServiceHeroProps = {
  /** Stands in front of the test ids. */
  idPrefix: string;
  slug: string | null;
  /** The service's name, for its photo. */
  name: string;
  photo: CategoryPhoto;
  /** Above the title, where that is a job type of the service. */
  label?: string | null;
  title: string;
};

/** What the request is for, with its photo. */
export function ServiceHero({ idPrefix, slug, name, photo, label, title }: ServiceHeroProps) {
  const { isPhone } = useResponsive();
  return (
    <View style={styles.hero}>
      <CatalogSlotPhoto
        category={{ slug, name, ...photo }}
        imageTestID={`${idPrefix}-hero-image`}
        slot={serviceSlotIdFor(slug)}
        style={[styles.photo, { aspectRatio: isPhone ? 2 : 3 }]}
        testID={`${idPrefix}-hero`}
      />
      <View style={styles.words}>
        {label ? (
          <Text style={styles.label} testID={`${idPrefix}-category-label`}>
            {label}
          </Text>
        ) : null}
        <Text accessibilityRole="header" style={styles.title} testID={`${idPrefix}-service-name`}>
          {title}
        </Text>
        <Text style={styles.invite} testID={`${idPrefix}-invite`}>
          {keepLastWordsTogether(REQUEST_INVITE)}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  hero: { gap: spacing.base },
  photo: { backgroundColor: obColors.soft, borderRadius: obRadius.card, width: '100%' },
  words: { gap: spacing.xs },
  label: { ...obType.tag, color: obColors.action },
  title: { ...obType.titleLarge, color: obColors.ink },
  invite: { ...obType.body, color: obColors.inkBody },
});
