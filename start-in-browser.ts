/** The browser's start: draws the app once where the service answers soon, not the boot screen first. */
import '@expo/metro-runtime';
import '@/areas/shell/root-layout/start';
// What the page's address says has to be read before the router sees it.
import '@/areas/sign-in/social/capture-web-social-callback';
import '@/areas/places/capture-web-website-area';
import { registerRootComponent } from 'expo';
import { App } from 'expo-router/build/qualified-entry';

import { endOfEarlyBoot } from '@/areas/shell/root-layout/boot';
import { withinTime } from '@/utils/time-limit';

/** The longest that the page stays empty for it. */
const EMPTY_PAGE_MS = 500;

async function start() {
  await withinTime(endOfEarlyBoot(), EMPTY_PAGE_MS, undefined);
  registerRootComponent(App);
}

void start();
