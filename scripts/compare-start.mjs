// How soon the first screens come, beside an empty Expo app.
//
//   node scripts/compare-start.mjs [options]
//     --rounds 9        how often each one is opened; they take turns, and the middle time counts
//     --latency 0       how many milliseconds each answer of the service is on its way
//     --builds FOLDER   keeps the builds there, and takes those that it finds; without it they are made anew
//
// What counts is the phone's own bundle, see tests/phone/phone.mjs, until its views are made, by an engine that only
// interprets, as the phone's does. Then the browser build, with the processor slowed four times, until the screen is laid
// out. On a busy machine times are noise; what runs of the bundle isn't.
import { existsSync, mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { tsImport } from 'tsx/esm/api';

import { buildPhone, phoneBundleIn } from './lib/build-phone.mjs';
import { exportProject } from './lib/expo-export.mjs';

const { openApp, signInAs } = await tsImport('../tests/browser/harness.ts', import.meta.url);
const { startPhone } = await tsImport('../tests/phone/start-phone.ts', import.meta.url);
const { startLocalService } = await tsImport('../local-service/server.ts', import.meta.url);

const { values } = parseArgs({
  options: {
    rounds: { type: 'string', default: '9' },
    latency: { type: 'string', default: '0' },
    builds: { type: 'string' },
  },
});
const latency = Number(values.latency);
const folder = values.builds
  ? path.resolve(values.builds)
  : mkdtempSync(path.join(tmpdir(), 'dalvenora-start-'));

/** Each is there once this text is. */
const SCREENS = [
  { name: 'empty app', project: 'empty', text: 'Ready' },
  { name: 'sign-in', project: 'app', text: 'Mobile number' },
  { name: 'Home', project: 'app', text: 'Aircon', as: 'customer' },
  { name: 'provider Home', project: 'app', text: 'Next jobs', as: 'provider' },
  { name: 'team member', project: 'app', text: 'My jobs', as: 'staff' },
];

// ---- the builds

/** As `npx create-expo-app` makes one, down to a single screen with a word on it. */
function makeEmptyApp() {
  const project = path.join(folder, 'empty');
  mkdirSync(path.join(project, 'app'), { recursive: true });
  const packages = path.resolve('node_modules');
  const files = {
    'package.json': JSON.stringify({ main: 'expo-router/entry', dependencies: { expo: '*' } }),
    'app.json': JSON.stringify({
      expo: { name: 'empty', slug: 'empty', scheme: 'empty', plugins: ['expo-router'] },
    }),
    'metro.config.js': `const config = require('expo/metro-config').getDefaultConfig(__dirname);
      // The place of its screens is written into what the packages compile to.
      config.cacheVersion = __dirname;
      config.watchFolders = [__dirname, ${JSON.stringify(packages)}];
      module.exports = config;`,
    'app/index.js': `import { Text } from 'react-native';
      export default () => <Text>Ready</Text>;`,
  };
  for (const [name, text] of Object.entries(files)) writeFileSync(path.join(project, name), text);
  if (!existsSync(path.join(project, 'node_modules')))
    symlinkSync(packages, path.join(project, 'node_modules'));
  return project;
}

const builtFor = (platform, { project }) => path.join(folder, `${project}-${platform}`);

async function build(project, cwd) {
  const web = builtFor('web', { project });
  const phone = builtFor('phone', { project });
  console.log(`Building ${project} …`);
  if (!existsSync(web)) await exportProject({ platform: 'web', out: web, cwd });
  if (!existsSync(phone)) await buildPhone({ out: phone, cwd });
}

// ---- one start of each kind

/** Runs in the page: notes the moment at which the text is there, with all that stands around it in its place. */
function noteWhenThere(text) {
  const look = () => {
    if (document.getElementById('root')?.textContent.includes(text)) {
      document.body.getBoundingClientRect();
      window.thereAt = performance.now();
    } else {
      requestAnimationFrame(look);
    }
  };
  look();
}

async function startInBrowser({ opened, text }) {
  const page = await opened.context.newPage();
  const devtools = await opened.context.newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await devtools.send('Network.setCacheDisabled', { cacheDisabled: true });
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency,
    downloadThroughput: -1,
    uploadThroughput: -1,
  });
  await page.addInitScript(noteWhenThere, text);
  await page.goto(opened.url);
  await page.waitForFunction(() => window.thereAt, null, { polling: 100 });
  const ms = await page.evaluate(() => window.thereAt);
  await page.close();
  return { ms };
}

const INTERPRETER = ['--no-opt', '--no-sparkplug', '--no-maglev', '--no-flush-bytecode'];

async function startOnPhone(screen, options = {}) {
  const start = await startPhone(
    {
      bundle: phoneBundleIn(builtFor('phone', screen)),
      isOtherApp: screen.project === 'empty',
      service: service.url,
      until: screen.text,
      stored: screen.stored,
      latencyMs: latency,
      ...options,
    },
    INTERPRETER,
  );
  if (!start.isShown) throw new Error(`"${screen.text}" never came. ${start.errors.join('\n')}`);
  return start;
}

// ---- the comparison

async function startInTurns(start) {
  const starts = SCREENS.map(() => []);
  for (let round = 0; round < Number(values.rounds); round += 1)
    for (const [index, screen] of SCREENS.entries()) starts[index].push(await start(screen));
  return starts;
}
const middle = (times) => times.sort((a, b) => a - b)[times.length >> 1];

await build('empty', makeEmptyApp());
await build('app');

const service = await startLocalService();
for (const screen of SCREENS) {
  screen.opened = await openApp({ build: builtFor('web', screen), as: screen.as });
  if (screen.as) screen.stored = await signInAs(service.url, screen.as);
  screen.compiled = path.join(folder, `${screen.name}.compiled`);
  rmSync(screen.compiled, { force: true });
  screen.ran = (await startOnPhone(screen, { count: true })).ran;
  await startInBrowser(screen);
  await startOnPhone(screen, { compiled: screen.compiled });
}

const onPhone = await startInTurns((screen) => startOnPhone(screen, { compiled: screen.compiled }));
const inBrowser = await startInTurns(startInBrowser);
function beside(starts, index) {
  const [empty, own] = [0, index].map((each) => middle(starts[each].map(({ ms }) => ms)));
  return `${Math.round(own)} (${(own / empty).toFixed(2)})`;
}
console.table(
  Object.fromEntries(
    SCREENS.map(({ name, ran }, index) => [
      name,
      {
        'phone, ms (×)': beside(onPhone, index),
        'modules run': ran.modules,
        'code run, kB': Math.round(ran.characters / 1000),
        'browser, ms (×)': beside(inBrowser, index),
      },
    ]),
  ),
);

for (const { opened } of SCREENS) await opened.close();
await service.close();
if (!values.builds) rmSync(folder, { recursive: true });
process.exit();
