// Draws the pictures that the app carries for its services, from the scenes in scripts/service-pictures/:
//   node scripts/draw-service-pictures.mjs                  all of them, into assets/
//   node scripts/draw-service-pictures.mjs --sheet FILE     only a sheet with all of them at the size of a Home tile
import { mkdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { chromium } from 'playwright-core';

import { findChromium } from './lib/chromium.mjs';
import { appliances } from './service-pictures/appliances.mjs';
import { cleaning } from './service-pictures/cleaning.mjs';
import { general } from './service-pictures/general.mjs';
import { life } from './service-pictures/life.mjs';
import { repairs } from './service-pictures/repairs.mjs';
import { vehicles } from './service-pictures/vehicles.mjs';

const SIZE = { width: 1200, height: 800 };
const QUALITY = 78;

const inFolder = (folder, pictures) =>
  Object.entries(pictures).map(([name, svg]) => ({ file: `${folder}/${name}.jpg`, svg }));

const PICTURES = [
  ...inFolder('service-photos', { ...repairs, ...cleaning, ...appliances, ...vehicles, ...life }),
  ...inFolder('photo-slots', general),
];

const { values } = parseArgs({ options: { sheet: { type: 'string' } } });
const browser = await chromium.launch({ executablePath: findChromium() });
try {
  if (values.sheet) await drawSheet(values.sheet);
  else await drawAll();
} finally {
  await browser.close();
}

async function drawAll() {
  const page = await browser.newPage({ viewport: SIZE });
  let bytes = 0;
  for (const { file, svg } of PICTURES) {
    await page.setContent(`<style>body{margin:0}svg{display:block}</style>${svg}`);
    const jpeg = await page.screenshot({ type: 'jpeg', quality: QUALITY });
    mkdirSync(path.dirname(`assets/${file}`), { recursive: true });
    writeFileSync(`assets/${file}`, jpeg);
    bytes += jpeg.length;
  }
  console.log(`${PICTURES.length} pictures, ${Math.round(bytes / 1024)} KB`);
}

async function drawSheet(file) {
  const tiles = PICTURES.map(
    ({ file: name, svg }) =>
      `<figure><div>${svg}</div><figcaption>${path.basename(name, '.jpg')}</figcaption></figure>`,
  );
  const page = await browser.newPage({
    viewport: { width: 1000, height: 800 },
    deviceScaleFactor: 2,
  });
  await page.setContent(`<style>
    body{margin:12px;display:flex;flex-wrap:wrap;gap:12px;font:11px sans-serif}
    figure{margin:0;width:110px}div{width:110px;height:88px;border-radius:12px;overflow:hidden}
    svg{height:88px;width:132px;margin-left:-11px;display:block}</style>${tiles.join('')}`);
  await page.screenshot({ path: file, fullPage: true });
}
