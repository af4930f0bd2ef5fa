import { View } from 'react-native';

import * as words from '@/areas/catalogue/services-copy';
import { type ServicesLayout, useServicesLayout } from '@/areas/catalogue/services/services-layout';
import { ServicesFrame } from '@/areas/catalogue/services/ServicesFrame';
import { ServicesList } from '@/areas/catalogue/services/ServicesList';
import { ServicesLoading, ServicesNotice } from '@/areas/catalogue/services/ServicesStates';
import { type Services, useServices } from '@/areas/catalogue/services/useServices';
import { spacing } from '@/components/theme/tokens';

/** Everything that a customer can book, by group and by search. */
export default function ServicesScreen() {
  const layout = useServicesLayout();
  const services = useServices();
  return (
    <ServicesFrame layout={layout}>
      <ServicesContent layout={layout} services={services} />
    </ServicesFrame>
  );
}

type ContentProps = { layout: ServicesLayout; services: Services };

function ServicesContent({ layout, services }: ContentProps) {
  const { isLoaded, hasFailed, shown, refresh } = services;
  if (!isLoaded && !hasFailed) return <ServicesLoading layout={layout} />;
  if (shown.length > 0) return <ServicesList layout={layout} services={services} />;
  return (
    <View style={{ paddingHorizontal: layout.gutter, paddingTop: spacing.lg }}>
      {hasFailed ? (
        <ServicesNotice
          action={{
            label: words.SERVICES_TRY_AGAIN,
            spoken: words.SERVICES_LOAD_ERROR_RETRY_SPOKEN,
            onPress: refresh,
            testID: 'services-load-error-retry',
          }}
          isAlert
          line={words.SERVICES_LOAD_ERROR_FIX}
          testID="services-load-error"
          title={words.SERVICES_LOAD_ERROR_TITLE}
        />
      ) : (
        <ServicesNotice
          action={{
            label: words.SERVICES_CHECK_AGAIN,
            spoken: words.SERVICES_CHECK_AGAIN_SPOKEN,
            onPress: refresh,
            testID: 'services-check-again',
          }}
          line={words.SERVICES_NONE_LINE}
          testID="services-none"
          title={words.SERVICES_NONE_TITLE}
        />
      )}
    </View>
  );
}
