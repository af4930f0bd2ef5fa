import { connectSocket } from '@/services/realtime/socket.service';
import { receiveInForeground } from '@/tests/fakes/push';
import { realtime } from '@/tests/support/fake-socket';

import '@/services/notifications/push.service';

/** Pop-up, shade, sound. */
function shown(data: unknown): boolean[] {
  const behavior = receiveInForeground(data);
  return [behavior?.shouldShowBanner, behavior?.shouldShowList, behavior?.shouldPlaySound].map(
    Boolean,
  );
}

it("leaves the pop-up to the app's own banner while that can show", () => {
  const types = ['new_message', 'quote_declined', 'booking_confirmed'];
  expect(types.map((type) => shown({ type }))).toEqual(types.map(() => [true, true, true]));

  connectSocket();
  realtime.accept();
  expect(types.map((type) => shown({ type }))).toEqual([
    [false, true, true],
    [false, true, false],
    [true, true, true],
  ]);
  expect(shown({ type: 'customer_paid', localAlertSound: true })).toEqual([false, false, true]);
  expect(shown(null)).toEqual([true, true, true]);
});
