import { StyleSheet, View } from 'react-native';

import { serviceRowLine } from '@/areas/provider-tools/services/service-words';
import { ListRow } from '@/components/ListRow';
import { ObStatusTag } from '@/components/ObStatusTag';
import { RemoveButton } from '@/components/RemoveButton';
import { spacing } from '@/components/theme/tokens';
import type { ProviderService } from '@/services/provider/provider-self.types';
import { serviceDisplayName } from '@/utils/provider-service-labels';

type ServiceRowProps = { service: ProviderService; isLast: boolean; onRemove: () => void };

/** One service that is offered, and what is to know about it. */
export function ServiceRow({ service, isLast, onRemove }: ServiceRowProps) {
  const name = serviceDisplayName(service);
  return (
    <ListRow
      appearance="original-blue"
      right={
        <View style={styles.end}>
          {service.categoryState === 'recruiting' ? (
            <ObStatusTag
              label="Recruiting"
              testID={`service-recruiting-badge-${service.id}`}
              tone="oat"
            />
          ) : null}
          <RemoveButton label={`Remove ${name}`} onPress={onRemove} />
        </View>
      }
      separator={!isLast}
      subtitle={serviceRowLine(service)}
      testID={`service-row-${service.id}`}
      title={name}
    />
  );
}

const styles = StyleSheet.create({
  end: { alignItems: 'center', flexDirection: 'row', gap: spacing.xs },
});
