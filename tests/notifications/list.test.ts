import {
  groupByManilaDay,
  notificationIcon,
  notificationRowLabel,
} from '@/areas/notifications/notification-list';
import { Bell, Wallet } from '@/components/icons';
import { getUnreadNotificationCount } from '@/services/notifications/notification-count.service';
import {
  editablePreferences,
  getNotifications,
  markNotificationRead,
  updateNotificationPreference,
  type Notification,
} from '@/services/notifications/notifications.service';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();

test('one odd notice does not cost the rest of the list', async () => {
  service.on('GET', '/api/v1/notifications', {
    data: [null, { title: 'No id' }, { id: 'n1', type: 'payout', title: 'Paid', isRead: 'yes' }],
    meta: { total: 3, unread: 2 },
  });
  await expect(getNotifications(2, 50)).resolves.toEqual({
    total: 3,
    unread: 2,
    notifications: [
      {
        id: 'n1',
        type: 'payout',
        title: 'Paid',
        body: '',
        data: undefined,
        isRead: false,
        createdAt: '',
      },
    ],
  });
  expect(service.calls[0]?.query).toEqual({ page: '2', pageSize: '50' });
});

test('the bell’s count is nothing when the answer has none', async () => {
  service.on('GET', '/api/v1/notifications', { data: [] });
  await expect(getUnreadNotificationCount()).resolves.toBe(0);
});

test('an id never leaves its place in the address', async () => {
  service.on('POST', '/api/v1/notifications/:id/read', {});
  await markNotificationRead('n/1?x');
  expect(service.calls[0]?.path).toBe('/api/v1/notifications/n%2F1%3Fx/read');
  await expect(markNotificationRead('..')).rejects.toThrow();
});

test('a change of preferences sends what changes and returns them complete', async () => {
  service.on('PUT', '/api/v1/notifications/preferences', {
    data: { messages: false, providerActivity: null, quietHoursStart: null, theme: 'dark' },
  });
  const preferences = await updateNotificationPreference({
    messages: false,
    reminders: undefined,
    quietHoursEnd: null,
  });
  expect(service.calls[0]?.body).toEqual({ messages: false, quietHoursEnd: null });
  expect(preferences).toEqual({ ...editablePreferences({}), messages: false });
  expect(preferences).toMatchObject({ providerActivity: true, quietHoursStart: '22:00' });
});

test('types the app does not know get the bell', () => {
  expect(notificationIcon('payout')).toBe(Wallet);
  expect([notificationIcon(''), notificationIcon('incoming_call')]).toEqual([Bell, Bell]);
});

test.each([
  ['New quote', 'Ramon sent ₱900', false, 'New quote. Ramon sent ₱900'],
  ['New quote', 'Ramon sent ₱900', true, 'New quote. Ramon sent ₱900. Unread'],
  ['New quote', 'See it!', true, 'New quote. See it! Unread'],
  ['Welcome', '', true, 'Welcome. Unread'],
])('%s / %s, unread %s, is read out as "%s"', (title, body, unread, label) =>
  expect(notificationRowLabel(title, body, unread)).toBe(label),
);

test('notices stand under their day in Manila, in the order in which they came', () => {
  const at = (createdAt: string) => ({ id: createdAt, createdAt }) as Notification;
  const lateLastNight = at('2026-03-09T15:30:00Z');
  const justNow = at('2026-03-09T16:05:00Z');
  const earlier = [at('2026-03-01T00:00:00Z'), at('2026-03-08T00:00:00Z')];
  // 00:10 on 10 March in Manila.
  const sections = groupByManilaDay(
    [...earlier, lateLastNight, justNow],
    Date.parse('2026-03-09T16:10:00Z'),
  );
  expect(sections).toEqual([
    { title: 'Today', data: [justNow] },
    { title: 'Yesterday', data: [lateLastNight] },
    { title: 'Earlier', data: earlier },
  ]);
});
