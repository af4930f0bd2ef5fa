import { act, screen, waitFor } from '@testing-library/react-native';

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

jest.mock('expo-router', () => jest.requireActual('@/tests/support/fake-router'));
jest.mock('socket.io-client', () => jest.requireActual('@/tests/support/fake-socket'));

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
