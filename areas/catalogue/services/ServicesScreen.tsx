import * as words from '@/areas/catalogue/services-copy';
import { type ServicesLayout, useServicesLayout } from '@/areas/catalogue/services/services-layout';
import { ServicesFrame } from '@/areas/catalogue/services/ServicesFrame';
import { ServicesList } from '@/areas/catalogue/services/ServicesList';
import {
  ServicesLoading,
  ServicesNotice,
  ServicesStatePage,
} from '@/areas/catalogue/services/ServicesStates';
import { type Services, useServices } from '@/areas/catalogue/services/useServices';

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
    <ServicesStatePage layout={layout}>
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
    </ServicesStatePage>
  );
}
