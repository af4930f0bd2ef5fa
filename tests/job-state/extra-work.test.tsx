import { useQuery } from '@tanstack/react-query';
import { act } from '@testing-library/react-native';

import { useExtraWorkLiveRefresh } from '@/areas/job-state/useExtraWorkLiveRefresh';
import { connectSocket, disconnectSocket } from '@/services/realtime/socket.service';
import { fakeService } from '@/tests/support/fake-service';
import { realtime } from '@/tests/support/fake-socket';
import { renderAppHook } from '@/tests/support/render';

jest.mock('socket.io-client', () => require('@/tests/support/fake-socket'));

const service = fakeService();
afterEach(() => act(disconnectSocket));

it('reads the orders again for a notice about extra work on this booking, and for no other', async () => {
  service.storeSession({ id: 'u1' });
  act(() => void connectSocket());
  act(() => realtime.accept());
  const read = jest.fn(async () => []);
  const { rerender } = renderAppHook(
    ({ bookingId }: { bookingId: string | null }) => {
      const queryKey = ['changeOrders', 'b1'];
      useExtraWorkLiveRefresh(bookingId, [queryKey]);
      useQuery({ queryKey, queryFn: read });
    },
    { initialProps: { bookingId: 'b1' as string | null } },
  );
  const deliver = (type: string, bookingId?: string) =>
    act(async () => realtime.deliver('notification:new', { type, data: { bookingId } }));
  await deliver('change_order_approved', 'b2');
  await deliver('booking_confirmed', 'b1');
  expect(read).toHaveBeenCalledTimes(1);
  await deliver('change_order_approved', 'b1');
  expect(read).toHaveBeenCalledTimes(2);
  rerender({ bookingId: null });
  await deliver('change_order_created');
  expect(read).toHaveBeenCalledTimes(2);
});
