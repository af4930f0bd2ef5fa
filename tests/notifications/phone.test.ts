import { setForegroundNotificationHandler } from '../../platform/push';

/** The push library cannot load outside a phone; this is the part of it that the foreground handler talks to. */
const mockLibrary = {
  handler: null as null | { handleNotification: (notification: unknown) => Promise<unknown> },
  scheduled: [] as { content: { data: unknown }; trigger: unknown }[],
};

jest.mock('expo-device', () => ({ isDevice: true }));
jest.mock('expo-notifications', () => ({
  setNotificationHandler: (handler: typeof mockLibrary.handler) => {
    mockLibrary.handler = handler;
  },
  scheduleNotificationAsync: async (request: (typeof mockLibrary.scheduled)[number]) => {
    mockLibrary.scheduled.push(request);
  },
}));

const receive = (data: unknown, trigger: unknown = null) =>
  mockLibrary.handler?.handleNotification({ request: { content: { data }, trigger } });

it('keeps a notification with a sound out of the pop-up by playing the sound apart', async () => {
  const wanted = {
    shouldShowBanner: false,
    shouldShowList: true,
    shouldPlaySound: true,
    shouldSetBadge: true,
  };
  setForegroundNotificationHandler(() => wanted);
  const push = { remoteMessage: { notification: { channelId: 'chat_alerts' } } };
  await expect(receive({ type: 'new_message' }, push)).resolves.toEqual({
    ...wanted,
    shouldPlaySound: false,
  });

  const [sound] = mockLibrary.scheduled;
  expect(sound?.trigger).toEqual({ channelId: 'chat_alerts' });
  await expect(receive(sound?.content.data)).resolves.toMatchObject({
    shouldShowList: false,
    shouldPlaySound: true,
  });
  expect(mockLibrary.scheduled).toHaveLength(1);
});
