// Draws the pictures of the app's icon, splash screen and notifications from the house of the brand mark:
//   node scripts/draw-app-pictures.mjs
import { mkdirSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

import { chromium } from 'playwright-core';

import { findChromium } from './lib/chromium.mjs';

// The module of the icon can't be loaded outside the app, but its lines can be read.
const houseIcon = createRequire(import.meta.url).resolve('lucide-react-native/icons/house');
const HOUSE_LINES = [...readFileSync(houseIcon, 'utf8').matchAll(/\bd: "([^"]+)"/g)]
  .map(([, line]) => `<path d="${line}"/>`)
  .join('');

const FOLDER = 'assets/app';
const BLUE = '#003D9B';
const WHITE = '#FFFFFF';

// `house` is its share of the picture's width, `corner` the tile's corner radius as a share.
const PICTURES = [
  { name: 'icon', size: 1024, house: 0.63, ink: WHITE, tile: BLUE, corner: 0 },
  // Android cuts this one to a shape of its own: at most two thirds of it are ever seen.
  { name: 'adaptive-icon', size: 1024, house: 0.42, ink: WHITE },
  // Shown 125 wide, where the first screen of the app then draws the same mark.
  { name: 'splash', size: 500, house: 73 / 125, ink: BLUE, tile: WHITE, corner: 1 / 8 },
  { name: 'favicon', size: 48, house: 34 / 48, ink: WHITE, tile: BLUE, corner: 1 / 6 },
  { name: 'notification-icon', size: 96, house: 0.92, ink: WHITE },
];

function drawing({ size, house, ink, tile, corner }) {
  const side = size * house;
  const inset = (size - side) / 2;
  const ground = tile
    ? `<rect width="${size}" height="${size}" rx="${size * corner}" fill="${tile}"/>`
    : '';
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" style="display:block">${ground}
    <g transform="translate(${inset} ${inset}) scale(${side / 24})" fill="none" stroke="${ink}" stroke-width="2"
      stroke-linecap="round" stroke-linejoin="round">${HOUSE_LINES}</g></svg>`;
}

mkdirSync(FOLDER, { recursive: true });
const browser = await chromium.launch({ executablePath: findChromium() });
try {
  for (const picture of PICTURES) {
    const { name, size } = picture;
    const page = await browser.newPage({ viewport: { width: size, height: size } });
    await page.setContent(`<body style="margin:0">${drawing(picture)}</body>`);
    await page.screenshot({ path: `${FOLDER}/${name}.png`, omitBackground: true });
    await page.close();
    console.log(`${FOLDER}/${name}.png`);
  }
} finally {
  await browser.close();
}
