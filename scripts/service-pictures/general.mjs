// For services without a picture of their own, and for screens that show none in particular.
import {
  C,
  dot,
  line,
  lit,
  oval,
  picture,
  placed,
  plant,
  rect,
  screwdriver,
  shape,
  wrench,
} from './kit.mjs';

const window = (x, y) =>
  rect(x, y, 84, 72, C.white, 4) +
  rect(x + 6, y + 6, 34, 60, C.sky) +
  rect(x + 44, y + 6, 34, 60, C.sky) +
  dot(x + 62, y + 24, 8, C.gold);

export const general = {
  'home-care-counter': picture(
    'blue',
    window(176, 26),
    rect(24, 144, 252, 14, C.bark, 4) + lit(rect(36, 158, 228, 72, C.wood), 400),
    line('M150 162 V230', C.bark, 3),
    wrench({ x: 106, y: 66, turn: 80, size: 1 }),
    screwdriver({ x: 140, y: 74, turn: -96, size: 1 }),
    line('M166 112 L172 62', C.bark, 8) + shape('M154 50 h34 c6 0 8 6 8 14 h-42z', C.ink),
    lit(rect(74, 98, 124, 46, C.clay, 6), 400),
    rect(74, 94, 124, 12, C.brick, 4),
    rect(124, 102, 24, 14, C.gold, 3),
    plant(234, 146, 0.8),
  ),

  'home-care-table': picture(
    'sage',
    window(40, 22),
    shape('M20 130 H280 L303 230 H-3z', C.wood) + rect(16, 126, 268, 9, C.bark, 3),
    placed(
      { x: 150, y: 112, turn: 7 },
      lit(rect(-42, -62, 84, 118, C.blue, 8), 400),
      rect(-34, -50, 68, 98, C.white, 3),
      rect(-16, -70, 32, 16, C.steel, 5),
      [-34, -8, 18]
        .map((y) => rect(-26, y, 14, 14, C.pale, 3) + rect(-4, y + 4, 30, 6, C.silver, 3))
        .join(''),
      line('M-23 -27 l4 5 l9 -11 M-23 -1 l4 5 l9 -11', C.leaf, 4),
    ),
    lit(rect(216, 120, 36, 42, C.clay, 6), 238) +
      line('M252 130 h10 v18 h-10', C.clay, 5) +
      oval(234, 121, 18, 4, C.bark),
    line('M228 108 q-6 -8 0 -15 t0 -13 M242 108 q-6 -8 0 -15 t0 -13', C.white, 4),
  ),
};
