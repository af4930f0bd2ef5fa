import { useQuery } from '@tanstack/react-query';
import { StyleSheet, Text, View } from 'react-native';

import type { WorkArea } from '@/areas/onboarding/area/useWorkArea';
import { Button } from '@/components/Button';
import { ObStatusTag, type ObTagTone } from '@/components/ObStatusTag';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { marketServicesQuery } from '@/services/onboarding/application.cache';
import type { ApplicationAreaService } from '@/services/places/service-areas.service';

type Standing = { label: string; tone: ObTagTone; note?: string };

const STANDINGS: Readonly<Record<ApplicationAreaService['status'], Standing>> = {
  open_here: { label: 'Open here', tone: 'success' },
  not_open_here_yet: {
    label: 'Not open here yet',
    tone: 'soft',
    note: 'You can keep it. Requests start when it opens here.',
  },
  closed_here: {
    label: 'Closed here',
    tone: 'oat',
    note: 'Dalvenora is not taking requests for this here now. Keep it only if you also work elsewhere.',
  },
  closed: {
    label: 'Closed for now',
    tone: 'oat',
    note: 'Dalvenora is not taking requests for this anywhere now.',
  },
};

/** How the services that the applicant picked stand in the chosen market. Nothing until that is known. */
export function MarketServices({ area }: { area: WorkArea }) {
  const { market, categoryIds } = area;
  const { data = [] } = useQuery(marketServicesQuery(market?.id ?? null, categoryIds));
  const services = data.filter(({ categoryId }) => categoryIds.includes(categoryId));
  if (!market || services.length === 0) return null;

  return (
    <View style={styles.list} testID="area-services">
      <SectionTitle title={`Your services in ${market.name}`} />
      {services.map(({ categoryId, name, status }) => {
        const { label, tone, note } = STANDINGS[status];
        return (
          <View key={categoryId} style={styles.row} testID={`area-service-${categoryId}`}>
            <View style={styles.line}>
              <Text style={styles.name}>{name}</Text>
              <ObStatusTag label={label} testID={`area-service-status-${categoryId}`} tone={tone} />
            </View>
            {note ? <Text style={styles.note}>{note}</Text> : null}
            {status !== 'open_here' && categoryIds.length > 1 ? (
              <Button
                accessibilityLabel={`Remove ${name} from your services`}
                appearance="original-blue"
                fullWidth={false}
                onPress={() => area.dropService(categoryId)}
                size="sm"
                style={styles.remove}
                title="Remove"
                variant="ghost"
              />
            ) : null}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing.xs },
  row: {
    borderTopColor: obColors.line,
    borderTopWidth: borderWidth.hairline,
    gap: spacing.xs,
    paddingVertical: spacing.md,
  },
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.sm,
    justifyContent: 'space-between',
  },
  name: { ...obType.bodyStrong, color: obColors.ink, flexShrink: 1 },
  note: { ...obType.meta, color: obColors.inkBody },
  // Its words begin where the others do.
  remove: { alignSelf: 'flex-start', marginLeft: -spacing.md },
});
