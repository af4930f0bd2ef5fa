import type { JobDestination } from '@/areas/jobs/job-destination';
import { openMapsApp } from '@/areas/jobs/open-maps-app';
import { Navigation } from '@/components/icons';
import { ListRow } from '@/components/ListRow';

type MapsAppRowsProps = {
  links: NonNullable<JobDestination['links']>;
  /** Where the written address stands, for a phone without these apps. */
  address?: string;
  /** More rows follow. */
  separatorAfter?: boolean;
};

/** The way there, in an app that the person already uses. */
export const MapsAppRows = ({ links, address, separatorAfter = false }: MapsAppRowsProps) => (
  <>
    <ListRow
      accessibilityLabel="Open directions in Google Maps"
      appearance="original-blue"
      icon={Navigation}
      onPress={() => void openMapsApp(links.google, 'Google Maps', address)}
      title="Google Maps"
    />
    <ListRow
      accessibilityLabel="Open directions in Waze"
      appearance="original-blue"
      icon={Navigation}
      onPress={() => void openMapsApp(links.waze, 'Waze', address)}
      separator={separatorAfter}
      title="Waze"
    />
  </>
);
