import { View } from 'react-native';

import type { JobDestination } from '@/areas/jobs/job-destination';
import { MapsAppRows } from '@/areas/jobs/MapsAppRows';
import { JOB_APPROXIMATE_AREA, JOB_WRITTEN_ADDRESS } from '@/areas/jobs/provider-job-copy';
import { MapPin, User } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { NamedBox } from '@/components/NamedBox';
import { Notice } from '@/components/Notice';
import { SectionTitle } from '@/components/SectionTitle';

function addressRow({ fullAddress, area, pin, isWritten, links }: JobDestination): {
  title: string;
  subtitle?: string;
} {
  if (fullAddress)
    return {
      title: fullAddress,
      subtitle: isWritten ? JOB_WRITTEN_ADDRESS : undefined,
    };
  if (!links && area) return { title: JOB_APPROXIMATE_AREA, subtitle: area };
  return { title: area || (pin ? 'Map pin' : 'No address yet') };
}

type DestinationProps = { destination: JobDestination; customerName?: string | null };

/** Whom to go to and where, with the way there in a maps app. */
export function Destination({ destination, customerName }: DestinationProps) {
  const { links, addressHidden } = destination;
  const { title, subtitle } = addressRow(destination);
  return (
    <>
      <View>
        <ListRow appearance="original-blue" icon={User} title={customerName || 'Customer'} />
        <ListRow
          appearance="original-blue"
          icon={MapPin}
          separator={false}
          subtitle={subtitle}
          title={title}
        />
      </View>
      {links ? (
        <NamedBox accessibilityLabel="Open in a maps app">
          <SectionTitle title="Open in" />
          <MapsAppRows links={links} />
        </NamedBox>
      ) : (
        <NamedBox accessibilityLabel="Missing job destination">
          <Notice
            text={
              addressHidden
                ? 'The job address is unavailable.'
                : 'No address or map pin yet. Message the customer before you travel.'
            }
          />
        </NamedBox>
      )}
    </>
  );
}
