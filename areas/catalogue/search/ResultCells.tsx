import { StyleSheet, View } from 'react-native';

import { searchPriceWords } from '@/areas/catalogue/search/search-results';
import { CatalogueServiceRow, RequestServiceRow } from '@/areas/catalogue/ServiceRow';
import {
  SERVICES_COMING_SOON_TAG,
  servicesComingSoonRowLabel,
} from '@/areas/catalogue/services-copy';
import { ListRow } from '@/components/ListRow';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obColors, obRadius } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { ProviderHit, ServiceHit } from '@/services/catalogue/catalog-search.service';
import {
  customerRating,
  customerRatingLabel,
  customerStarRatingText,
} from '@/services/catalogue/customer-rating';

type ServiceResultProps = {
  service: ServiceHit;
  isComingSoon: boolean;
  requestFirst: boolean;
  isCard: boolean;
  onPress: (service: ServiceHit) => void;
};

export function ServiceResult({
  service,
  isComingSoon,
  requestFirst,
  isCard,
  onPress,
}: ServiceResultProps) {
  const { id, name, description } = service;
  const shared = {
    name,
    description,
    isCard,
    accessibilityLabel: isComingSoon ? servicesComingSoonRowLabel(name) : `Open ${name} service`,
    onPress: () => onPress(service),
    tag: isComingSoon ? (
      <ObStatusTag
        label={SERVICES_COMING_SOON_TAG}
        testID={`search-coming-soon-${id}`}
        tone="oat"
      />
    ) : null,
    testID: `search-service-${id}`,
  };
  return requestFirst ? (
    <RequestServiceRow {...shared} category={service.categoryName} />
  ) : (
    <CatalogueServiceRow
      {...shared}
      minutes={service.estimatedDurationMinutes}
      price={searchPriceWords(service)}
      pricingType={service.pricingType}
    />
  );
}

type ProviderResultProps = {
  provider: ProviderHit;
  isCard: boolean;
  onPress: (id: string) => void;
};

export function ProviderResult({ provider, isCard, onPress }: ProviderResultProps) {
  const { id, businessName, avatarUrl, averageRating, ratingCount, totalReviews, isNew } = provider;
  const city = provider.city?.trim();
  const rating = customerRating({
    average: averageRating,
    count: ratingCount ?? totalReviews,
    isNew,
  });
  const joined = (parts: (string | undefined)[], by: string) => parts.filter(Boolean).join(by);
  return (
    <View style={[styles.provider, isCard && styles.card]}>
      <ListRow
        accessibilityLabel={joined(
          [businessName, 'Service Provider', customerRatingLabel(rating), city],
          ', ',
        )}
        appearance="original-blue"
        onPress={() => onPress(id)}
        photo={{ uri: avatarUrl, name: businessName, size: 48 }}
        separator={!isCard}
        subtitle={joined([customerStarRatingText(rating), city], ' · ')}
        testID={`search-provider-${id}`}
        title={businessName}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  provider: { flex: 1 },
  card: {
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    paddingHorizontal: spacing.base,
  },
});
