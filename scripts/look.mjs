// Takes pictures of the app as a phone shows it, for people who build screens.
//
//   node scripts/look.mjs [options] <address> [<address> …]        node scripts/look.mjs --as customer /home /customer/services
//     --as NAME           signed in as a seeded account (customer, provider, staff, …; see local-service/accounts.ts)
//     --routes FOLDER     a folder of routes in place of app/: a tiny app of its own, so that nothing half-written
//                         elsewhere is in the way (.dev/me/_layout.tsx with a <Stack/>, .dev/me/index.tsx with the screen)
//     --out FOLDER        where the pictures go (.dev/pictures)
//     --size 390x844      --font-scale 1.3      --full (the whole page, not only what fits)      --wait 800 (ms)
//     --steps FILE        a module whose default export `async ({ page, app, shot }) => …` clicks its way and calls shot('name')
//     --dist FOLDER       an existing build, not built anew
import { mkdirSync, rmSync } from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { tsImport } from 'tsx/esm/api';

import { buildWeb } from './lib/build-web.mjs';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string' },
    routes: { type: 'string' },
    out: { type: 'string', default: '.dev/pictures' },
    size: { type: 'string', default: '390x844' },
    'font-scale': { type: 'string', default: '1' },
    full: { type: 'boolean', default: false },
    wait: { type: 'string', default: '800' },
    steps: { type: 'string' },
    dist: { type: 'string' },
  },
});

const build = path.resolve(values.dist ?? `/tmp/dalvenora-look-${process.pid}`);
process.env.APP_DIST = build;

const [width, height] = values.size.split('x').map(Number);
const fontScale = Number(values['font-scale']);
mkdirSync(values.out, { recursive: true });

if (!values.dist) await buildWeb({ out: build, routes: values.routes });
const { openApp } = await tsImport('../tests/browser/harness.ts', import.meta.url);
const app = await openApp({
  as: values.as,
  viewport: { width, height },
  fontScale,
  settings: { disputes: true, workedWeeks: true },
});

const shot = async (name) => {
  const file = path.join(values.out, `${name}.png`);
  await app.page.screenshot({ path: file, fullPage: values.full });
  console.log(file);
};

try {
  for (const address of positionals) {
    await app.page.goto(app.url + address, { waitUntil: 'domcontentloaded' });
    await app.page
      .getByTestId('boot-screen')
      .waitFor({ state: 'detached', timeout: 15_000 })
      .catch(() => {});
    await app.page.waitForTimeout(Number(values.wait));
    await shot(address.replace(/[^a-z0-9]+/gi, '-').replace(/^-|-$/g, '') || 'start');
  }
  if (values.steps) {
    const steps = await import(path.resolve(values.steps));
    await steps.default({ page: app.page, app, shot });
  }
} finally {
  for (const error of new Set(app.pageErrors)) console.log('page error:', error);
  await app.close();
  if (!values.dist) rmSync(build, { recursive: true, force: true });
}
process.exit(0);
