import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { providerJobRoute } from '@/areas/jobs/job-routes';
import { JobRow } from '@/areas/provider-home/JobRow';
import { SectionBody } from '@/areas/provider-home/SectionBody';
import type { ProviderHome } from '@/areas/provider-home/useProviderHome';
import { SectionTitle } from '@/components/SectionTitle';
import { Routes } from '@/constants/routes';

/** The jobs that are booked and come next. */
export function NextJobs({ jobs }: Pick<ProviderHome, 'jobs'>) {
  const router = useRouter();
  return (
    <View>
      <SectionTitle
        link={{
          label: 'All jobs',
          spoken: 'All jobs',
          onPress: () => router.push(Routes.PROVIDER_TABS.JOBS),
        }}
        title="Next jobs"
      />
      <SectionBody
        empty="No upcoming jobs."
        items={jobs.data?.bookings}
        noun="jobs"
        query={jobs}
        renderRow={(job, isLast) => (
          <JobRow
            key={job.id}
            job={job}
            onPress={() => router.push(providerJobRoute(job.id))}
            separator={!isLast}
          />
        )}
      />
    </View>
  );
}
