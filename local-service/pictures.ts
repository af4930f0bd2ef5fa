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

/** A rectangle with round corners, down to a circle; `cover` is less than 1 for a shade. */
type Shape = readonly [
  left: number,
  top: number,
  width: number,
  height: number,
  radius: number,
  colour: string,
  cover?: number,
];

const WHITE = '#f9fafb';
const GREY = '#b4bdc8';
const DARK = '#2f3a48';
const BLUE = '#7ba7cf';

const chair = (left: number): readonly Shape[] => [
  [left, 176, 52, 74, 12, WHITE],
  [left, 240, 52, 14, 5, GREY],
  [left + 3, 254, 6, 56, 2, GREY],
  [left + 43, 254, 6, 56, 2, GREY],
];

const OUTLET: readonly Shape[] = [
  [166, 82, 148, 184, 18, DARK, 0.25],
  [166, 76, 148, 184, 18, WHITE],
  [206, 112, 12, 36, 4, DARK],
  [262, 112, 12, 36, 4, DARK],
  [206, 188, 12, 36, 4, DARK],
  [262, 188, 12, 36, 4, DARK],
];

const SINK: readonly Shape[] = [
  [226, 230, 28, 90, 4, GREY],
  [110, 178, 260, 76, 30, WHITE],
  [92, 170, 296, 18, 9, GREY],
  [288, 92, 18, 80, 4, '#8b97a5'],
  [222, 84, 84, 18, 9, '#8b97a5'],
  [222, 84, 18, 38, 6, '#8b97a5'],
  [284, 66, 26, 12, 6, '#8b97a5'],
  [228, 130, 6, 30, 3, BLUE],
];

/** Things that people photograph, each by a word of the picture's name. */
const THINGS: Readonly<Record<string, readonly Shape[]>> = {
  install: [
    [70, 196, 210, 116, 6, '#c9a074'],
    [166, 196, 18, 116, 0, WHITE, 0.6],
    [104, 96, 210, 100, 6, '#b98a5c'],
    [200, 96, 18, 100, 0, WHITE, 0.6],
    [310, 152, 110, 160, 6, '#c9a074'],
    [356, 152, 18, 160, 0, WHITE, 0.6],
  ],
  aircon: [
    [170, 140, 130, 160, 56, DARK, 0.1],
    [90, 76, 300, 96, 18, DARK, 0.25],
    [90, 68, 300, 96, 18, WHITE],
    [112, 136, 256, 12, 6, DARK],
    [346, 94, 12, 12, 6, '#6fae8a'],
    [210, 176, 6, 26, 3, BLUE],
    [238, 200, 6, 36, 3, BLUE],
    [270, 180, 6, 22, 3, BLUE],
  ],
  fan: [
    [168, 304, 144, 22, 11, DARK],
    [232, 220, 16, 90, 4, GREY],
    [144, 42, 192, 192, 96, GREY],
    [152, 50, 176, 176, 88, WHITE],
    [224, 58, 32, 160, 16, BLUE],
    [160, 122, 160, 32, 16, BLUE],
    [220, 118, 40, 40, 20, DARK],
  ],
  outlet: OUTLET,
  electrical: OUTLET,
  pipe: SINK,
  plumbing: SINK,
  clean: [
    [96, 292, 20, 26, 4, DARK],
    [364, 292, 20, 26, 4, DARK],
    [92, 130, 296, 130, 26, '#7fa3b8'],
    [110, 214, 260, 60, 14, '#93b5c8'],
    [238, 214, 4, 60, 0, DARK, 0.15],
    [64, 184, 54, 114, 22, '#6f94aa'],
    [362, 184, 54, 114, 22, '#6f94aa'],
    [110, 268, 260, 30, 4, '#6f94aa'],
    [128, 164, 62, 62, 12, '#f2c879'],
    [292, 164, 62, 62, 12, WHITE],
  ],
  table: [
    ...chair(56),
    ...chair(372),
    [234, 230, 12, 96, 3, GREY],
    [126, 198, 228, 66, 18, WHITE],
    [126, 192, 228, 18, 9, GREY],
    [228, 162, 24, 32, 7, '#d98f86'],
    [224, 138, 32, 30, 15, '#6fae8a'],
  ],
  photography: [
    [80, 268, 320, 18, 6, '#b98a56'],
    [150, 206, 180, 62, 12, WHITE],
    [180, 150, 120, 58, 12, WHITE],
    [150, 238, 180, 8, 0, BLUE],
    [180, 180, 120, 8, 0, BLUE],
    [236, 112, 8, 40, 3, '#e9c46a'],
    [232, 96, 16, 20, 8, '#e58f4f'],
  ],
};

/** Somebody from the chest up. Women of the seeded people have long hair. */
function faceOf(name: string): readonly Shape[] {
  const skin = ['#d9a27c', '#c68e66', '#b57d57', '#e3b491'][pick(4, name, 'skin')] ?? GREY;
  const shirt =
    ['#3f6fa8', '#5d8a66', '#b0764a', '#7d6aa5', '#2f6f78'][pick(5, name, 'shirt')] ?? BLUE;
  const isLong = /Grace|Analyn|Camille/.test(name);
  const HAIR = '#2b2523';
  return [
    ...(isLong ? [[152, 66, 176, 214, 80, HAIR] as const] : []),
    [110, 262, 260, 160, 74, shirt],
    [212, 220, 56, 70, 26, skin],
    [212, 222, 56, 22, 11, DARK, 0.12],
    [168, 70, 144, 140, 70, HAIR],
    [178, 96, 124, 146, 60, skin],
    [178, 84, 124, 36, 18, HAIR],
    [206, 156, 13, 15, 6, HAIR],
    [261, 156, 13, 15, 6, HAIR],
    [218, 198, 44, 16, 8, WHITE],
    [216, 192, 48, 12, 5, skin],
  ];
}

/** How much of a pixel the shape takes: less than all of it along its edge. */
function coverAt(x: number, y: number, [left, top, width, height, radius, , cover = 1]: Shape) {
  const across = Math.max(left + radius - x, x - left - width + radius);
  const down = Math.max(top + radius - y, y - top - height + radius);
  const isCorner = across > 0 && down > 0;
  const distance = (isCorner ? Math.hypot(across, down) : Math.max(across, down)) - radius;
  return Math.min(Math.max(0.5 - distance, 0), 1) * cover;
}

/** A calm drawn picture, different for each name, as a PNG: what the name tells of, else something in a room. */
export function drawPicture(name: string): Buffer {
  const [wall, thing, light] = PALETTES[pick(PALETTES.length, name)] ?? PALETTES[0];
  const floor = 250 + pick(40, name, 'floor');
  const left = 90 + pick(120, name, 'left');
  const top = 110 + pick(50, name, 'top');
  const something: readonly Shape[] = [
    [left > 150 ? 52 : 342, 42, 76, 76, 38, light],
    [left, top, 190, floor + 20 - top, 4, thing],
    [left + 150, top, 40, floor + 20 - top, 4, DARK, 0.15],
  ];
  const known = Object.keys(THINGS).find((word) => name.toLowerCase().includes(word));
  const shapes: readonly Shape[] = name.startsWith('face-')
    ? faceOf(name)
    : [[-9, floor, WIDTH + 18, HEIGHT, 0, DARK, 0.12], ...(THINGS[known ?? ''] ?? something)];
  const pixels = new Float32Array(WIDTH * HEIGHT * 3);
  const paint = (shape: Shape) => {
    const colour = rgb(shape[5]);
    const [fromX, fromY, width, height] = shape;
    for (let y = Math.max(fromY - 1, 0); y < Math.min(fromY + height + 1, HEIGHT); y += 1)
      for (let x = Math.max(fromX - 1, 0); x < Math.min(fromX + width + 1, WIDTH); x += 1) {
        const cover = coverAt(x + 0.5, y + 0.5, shape);
        for (const index of [0, 1, 2]) {
          const at = (y * WIDTH + x) * 3 + index;
          pixels[at] = (pixels[at] ?? 0) * (1 - cover) + (colour[index] ?? 0) * cover;
        }
      }
  };
  [[-9, -9, WIDTH + 18, HEIGHT + 18, 0, wall] as const, ...shapes].forEach(paint);
  const rows = Buffer.alloc(HEIGHT * (WIDTH * 3 + 1));
  for (let y = 0; y < HEIGHT; y += 1)
    rows.set(pixels.subarray(y * WIDTH * 3, (y + 1) * WIDTH * 3), y * (WIDTH * 3 + 1) + 1);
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
