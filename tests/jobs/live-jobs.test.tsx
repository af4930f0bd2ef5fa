import { act, screen, waitFor } from '@testing-library/react-native';

import { ProviderJobConfirmScreen } from '@/areas/jobs/confirm/ProviderJobConfirmScreen';
import { JobCompleteScreen } from '@/areas/jobs/finish/JobCompleteScreen';
import { ProviderJobDetailScreen } from '@/areas/jobs/job/JobDetailScreen';
import { StaffJobDetailScreen } from '@/areas/jobs/staff/StaffJobDetailScreen';
import { StaffJobsScreen } from '@/areas/jobs/staff/StaffJobsScreen';
import { RealtimeGate } from '@/areas/shell/root-layout/RealtimeGate';
import { JOB_ID, jobOnService } from '@/tests/jobs/job-on-service';
import { setRoute } from '@/tests/support/fake-router';
import { fakeService } from '@/tests/support/fake-service';
import { realtime } from '@/tests/support/fake-socket';
import { renderApp } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

const service = fakeService();
let job: ReturnType<typeof jobOnService>;
beforeEach(() => {
  job = jobOnService(service);
  setRoute({ params: { id: JOB_ID } });
});

async function open(page: React.ReactElement, role: 'provider' | 'provider_staff') {
  signInAs({ role });
  const app = renderApp(
    <>
      <RealtimeGate />
      {page}
    </>,
  );
  act(() => realtime.accept());
  await waitFor(() => expect(app.queryClient.isFetching()).toBe(0));
}
const hear = () => act(() => realtime.deliver('request:updated', { bookingId: JOB_ID }));

test('a job that is given to a team member appears in their list at once', async () => {
  service.on('GET', '/api/v1/staff/my-teams', { data: [] });
  service.on('GET', '/api/v1/staff/my-jobs', { data: [] });
  await open(<StaffJobsScreen />, 'provider_staff');
  screen.getByText('No jobs yet');
  service.on('GET', '/api/v1/staff/my-jobs', {
    data: [{ id: JOB_ID, status: 'paid', serviceName: 'Aircon repair' }],
  });
  hear();
  await screen.findByText('Aircon repair');
});

test.each([
  ['provider', ProviderJobDetailScreen],
  ['provider_staff', StaffJobDetailScreen],
] as const)('the open job of a %s goes on when somebody else takes a step', async (role, Page) => {
  await open(<Page />, role);
  await screen.findByText('Ready to go');
  job.booking.status = 'in_progress';
  hear();
  await screen.findByText('Working');
});

test('a new time that the customer asks for appears where it is answered', async () => {
  await open(<ProviderJobConfirmScreen />, 'provider');
  job.reschedule = [
    {
      id: 'r1',
      status: 'pending',
      requestedByRole: 'customer',
      proposedScheduledAt: '2126-01-07T01:00:00Z',
    },
  ];
  hear();
  await screen.findByText('Customer proposed a new time');
});

test('whoever waits for extra work to be paid goes on when it is', async () => {
  job.booking.status = 'in_progress';
  job.charges = [{ id: 'c1', bookingId: JOB_ID, status: 'approved' }];
  await open(<JobCompleteScreen staffMode />, 'provider_staff');
  const waiting = /^The customer approved extra work but has not paid it yet/;
  await screen.findByText(waiting);
  job.charges = [{ id: 'c1', bookingId: JOB_ID, status: 'paid' }];
  hear();
  await waitFor(() => expect(screen.queryByText(waiting)).not.toBeOnTheScreen());
});

test('a step that was taken before the connection was made shows as soon as it is', async () => {
  signInAs({ role: 'provider_staff' });
  renderApp(
    <>
      <RealtimeGate />
      <StaffJobDetailScreen />
    </>,
  );
  await screen.findByText('Ready to go');
  job.booking.status = 'in_progress';
  act(() => realtime.accept());
  await screen.findByText('Working');
});
