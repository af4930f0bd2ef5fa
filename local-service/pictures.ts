import { deflateSync } from 'node:zlib';

import { pick } from './ids';

const WIDTH = 480;
const HEIGHT = 360;
const PALETTES = [
  ['#dfe9f5', '#3f6fa8', '#f2c879'],
  ['#e6efe4', '#5d8a66', '#e9a17c'],
  ['#f5ebdd', '#b0764a', '#7aa7bd'],
  ['#ece6f2', '#7d6aa5', '#8fc0a4'],
] as const;

const CRC_TABLE = Array.from({ length: 256 }, (_, start) => {
  let value = start;
  for (let bit = 0; bit < 8; bit += 1) value = value & 1 ? (value >>> 1) ^ 0xedb88320 : value >>> 1;
  return value >>> 0;
});

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  let crc = 0xffffffff;
  for (const byte of body) crc = (CRC_TABLE[(crc ^ byte) & 255] ?? 0) ^ (crc >>> 8);
  const frame = Buffer.alloc(8);
  frame.writeUInt32BE(data.length, 0);
  frame.writeUInt32BE((crc ^ 0xffffffff) >>> 0, 4);
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)]);
}

const rgb = (colour: string) => [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16));

/** A calm drawn picture (a wall, a floor, a thing and a lamp), different for each name, as a PNG. */
export function drawPicture(name: string): Buffer {
  const [wall, thing, light] = (PALETTES[pick(PALETTES.length, name)] ?? PALETTES[0]).map(rgb);
  const floor = 250 + pick(40, name, 'floor');
  const left = 90 + pick(120, name, 'left');
  const top = 110 + pick(50, name, 'top');
  const lampX = left > 150 ? 90 : 380;
  const rows = Buffer.alloc(HEIGHT * (WIDTH * 3 + 1));
  for (let y = 0; y < HEIGHT; y += 1) {
    for (let x = 0; x < WIDTH; x += 1) {
      const inThing = x >= left && x < left + 190 && y >= top && y < floor + 20;
      const inLamp = (x - lampX) ** 2 + (y - 80) ** 2 < 38 ** 2;
      const colour = (inLamp ? light : inThing ? thing : wall) ?? [];
      const shade = y > floor && !inThing ? 0.88 : inThing && x > left + 150 ? 0.85 : 1;
      colour.forEach((part, index) => {
        rows[y * (WIDTH * 3 + 1) + 1 + x * 3 + index] = Math.round(part * shade);
      });
    }
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(WIDTH, 0);
  header.writeUInt32BE(HEIGHT, 4);
  header.set([8, 2, 0, 0, 0], 8);
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}
