import { act } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';

import { SplashScreen } from '@/areas/shell/SplashScreen';
import { Routes } from '@/constants/routes';
import { signInAs } from '@/tests/support/signed-in';

const Page = () => <Text>A page</Text>;
const Layout = () => <Stack />;

test('whoever starts over from deep in the app has nothing behind Home', async () => {
  signInAs({ role: 'customer' });
  const app = renderRouter(
    {
      _layout: Layout,
      index: SplashScreen,
      '(tabs)/_layout': Layout,
      '(tabs)/home': Page,
      'customer/_layout': Layout,
      'customer/services': Page,
      'waitlist/_layout': Layout,
      'waitlist/coming-soon': Page,
      'waitlist/browse': Page,
    },
    { initialUrl: Routes.TABS.HOME },
  );
  for (const path of ['/customer/services', '/waitlist/coming-soon', '/waitlist/browse'])
    await act(async () => router.push(path));
  await act(async () => router.replace(Routes.ROOT));
  expect(app.getPathname()).toBe('/home');
  expect(router.canGoBack()).toBe(false);
});
