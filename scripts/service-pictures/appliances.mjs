// Machines, screens and gadgets of a home.
import {
  inside,
  C,
  around,
  dot,
  faint,
  line,
  lit,
  oval,
  picture,
  placed,
  plant,
  rect,
  ring,
  screwdriver,
  shadow,
  shape,
} from './kit.mjs';

const breeze = (x, length) =>
  line(`M${x} 98 q-9 ${length / 4} 0 ${length / 2} t0 ${length / 2}`, C.mid, 6);

export const appliances = {
  aircon: picture(
    'blue',
    lit(rect(68, 32, 164, 58, C.white, 12), 196),
    rect(68, 68, 164, 4, C.silver),
    rect(82, 76, 136, 8, C.blue, 4),
    dot(214, 50, 4, C.leaf),
    rect(84, 46, 34, 7, C.silver, 3),
    faint(0.9, breeze(98, 40), breeze(124, 54), breeze(150, 44), breeze(176, 54), breeze(202, 40)),
    plant(250, 182, 0.95),
  ),

  'electric-fan-repair': picture(
    'sage',
    shadow(150, 180, 52),
    rect(142, 112, 16, 62, C.blue, 3),
    lit(rect(106, 166, 88, 14, C.blue, 7), 160),
    dot(150, 80, 58, C.white),
    around(150, 80, 3, shape('M150 80 C126 66 128 34 152 32 C174 32 172 62 150 80z', C.mid)),
    around(150, 80, 16, line('M150 80 V24', C.silver, 1.5)),
    ring(150, 80, 40, C.silver, 2),
    ring(150, 80, 57, C.blue, 6),
    lit(dot(150, 80, 12, C.blue), 152),
  ),

  'refrigerator-repair': picture(
    'sage',
    shadow(150, 176, 64),
    lit(rect(98, 22, 94, 152, C.white, 10), 164),
    rect(98, 76, 94, 4, C.steel),
    rect(108, 44, 7, 24, C.steel, 3) + rect(108, 90, 7, 44, C.steel, 3),
    rect(140, 40, 18, 18, C.gold, 1) + dot(149, 40, 3, C.clay),
    rect(146, 98, 26, 20, C.sky, 1) + dot(159, 98, 3, C.blue),
    around(74, 62, 6, line('M74 62 V42 M69 46 l5 5 l5 -5', C.mid, 4)),
    lit(rect(214, 128, 44, 9, C.wood, 4), 400) +
      line('M222 138 L217 174 M250 138 L255 174 M220 156 H252', C.bark, 5),
  ),

  'washing-machine-repair': picture(
    'blue',
    shadow(150, 176, 68),
    lit(rect(92, 32, 116, 142, C.white, 10), 172),
    rect(92, 56, 116, 3, C.silver),
    rect(102, 40, 34, 9, C.silver, 3) + dot(172, 45, 6, C.blue) + dot(192, 45, 5, C.gold),
    ring(150, 114, 41, C.steel, 9),
    dot(150, 114, 37, C.pale),
    inside(
      dot(150, 114, 36, C.white),
      shape('M110 112 q14 -10 28 0 t28 0 t28 0 v50 h-84z', C.mid),
      shape('M118 132 q18 -18 34 -2 q10 14 -12 18 q-20 2 -22 -16z', C.gold),
      shape('M152 120 q20 -8 26 8 q-4 16 -20 10z', C.clay),
    ),
    dot(138, 96, 5, C.white) + dot(152, 90, 3.5, C.white) + dot(164, 100, 4, C.white),
  ),

  'appliance-repair': picture(
    'oat',
    rect(30, 136, 240, 14, C.bark, 3) + lit(rect(40, 150, 220, 80, C.wood), 400),
    lit(rect(52, 66, 118, 70, C.ink, 8), 400),
    rect(60, 76, 76, 50, C.gold, 5),
    faint(0.5, dot(98, 100, 22, C.white)),
    oval(98, 114, 26, 5, C.white) + shape('M80 112 c2 -20 34 -20 36 0z', C.clay),
    dot(154, 84, 5, C.silver) +
      rect(147, 96, 14, 5, C.steel, 2) +
      rect(147, 106, 14, 5, C.steel, 2) +
      rect(147, 116, 14, 5, C.leaf, 2),
    lit(shape('M184 96 H252 V122 c0 8 -6 14 -14 14 h-40 c-8 0 -14 -6 -14 -14z', C.white), 228),
    shape('M184 96 C184 70 252 70 252 96z', C.silver) +
      rect(180, 92, 76, 8, C.steel, 4) +
      rect(210, 70, 16, 8, C.ink, 4),
    rect(208, 110, 20, 12, C.clay, 4),
    line('M206 58 q-6 -8 0 -16 t0 -14 M226 58 q-6 -8 0 -16 t0 -14', C.white, 4),
  ),

  'tv-repair': picture(
    'oat',
    shadow(150, 180, 96),
    lit(rect(64, 136, 172, 40, C.wood, 4), 400) +
      line('M150 140 V172', C.bark, 3) +
      dot(140, 156, 3, C.bark) +
      dot(160, 156, 3, C.bark),
    rect(120, 126, 60, 10, C.ink, 3),
    rect(72, 32, 156, 94, C.ink, 8),
    [C.white, C.gold, C.sky, C.leaf, C.clay, C.mid]
      .map((fill, index) => rect(80 + index * 23.4, 40, 23.6, 78, fill))
      .join(''),
    line('M136 38 L150 66 L134 84 L152 120 M150 66 L176 58 M134 84 L106 92', C.ink, 4),
    screwdriver({ x: 206, y: 148, turn: -52, size: 1.15 }),
  ),

  'tv-wall-mounting': picture(
    'oat',
    rect(66, 46, 168, 92, C.ink, 8),
    rect(74, 54, 152, 76, C.sky),
    dot(192, 76, 12, C.gold),
    shape('M74 112 L112 76 L146 108 L168 92 L226 124 V130 H74z', C.leaf),
    shape('M74 120 Q130 104 226 126 V130 H74z', C.fern),
    lit(rect(88, 24, 124, 17, C.gold, 4), 400),
    rect(134, 28, 32, 9, C.white, 4) + dot(150, 32.5, 3.8, C.leaf),
    shadow(150, 186, 88),
    lit(rect(78, 162, 144, 22, C.wood, 4), 400) + line('M150 165 V181', C.bark, 3),
  ),

  'cctv-smart-home': picture(
    'oat',
    shape('M30 230 V134 L82 96 L134 134 V230z', C.cream) +
      shape('M18 138 L82 90 L146 138 L138 148 L82 106 L26 148z', C.clay),
    rect(68, 150, 28, 80, C.mid, 2) + rect(106, 150, 16, 16, C.sky),
    rect(244, 30, 16, 64, C.steel, 4) + line('M246 62 H206', C.steel, 11),
    placed(
      { x: 176, y: 66, turn: -20 },
      lit(rect(-52, -23, 104, 46, C.white, 12), 22),
      rect(-62, -29, 108, 12, C.blue, 5),
      rect(-62, -19, 24, 38, C.ink, 8),
      dot(-51, 0, 11, C.mid) + dot(-54, -3, 4, C.white),
      dot(30, 6, 4, C.clay),
    ),
  ),

  'computer-services': picture(
    'blue',
    shadow(146, 172, 104),
    lit(rect(76, 40, 140, 96, C.ink, 8), 400),
    rect(84, 48, 124, 80, C.pale),
    ring(146, 88, 24, C.sky, 9),
    line('M146 64 A24 24 0 1 1 122 88', C.blue, 9),
    line('M136 89 L143 96 L157 81', C.leaf, 6),
    lit(shape('M56 136 H236 L248 160 c1 6 -2 8 -8 8 H52 c-6 0 -9 -2 -8 -8z', C.silver), 400),
    shape('M82 142 H210 L214 153 H78z', C.steel) + rect(126, 157, 40, 7, C.white, 2),
    lit(rect(252, 134, 26, 34, C.clay, 4), 268) + line('M254 142 h-8 v14 h8', C.clay, 4),
  ),

  'printer-repair': picture(
    'sage',
    shadow(150, 176, 88),
    lit(rect(102, 28, 96, 66, C.white, 3), 400) +
      faint(0.6, rect(112, 38, 44, 6, C.sky, 3), rect(112, 50, 74, 6, C.sky, 3)),
    lit(rect(66, 76, 168, 78, C.blue, 12), 196),
    rect(66, 98, 168, 5, C.mid),
    dot(210, 88, 4, C.leaf) + dot(196, 88, 4, C.gold),
    rect(92, 120, 116, 14, C.ink, 6),
    lit(shape('M102 128 H198 L206 176 H94z', C.white), 400),
    rect(112, 138, 30, 24, C.gold, 2) +
      faint(
        0.9,
        rect(150, 140, 38, 5, C.sky, 2),
        rect(150, 150, 38, 5, C.sky, 2),
        rect(150, 160, 26, 5, C.sky, 2),
      ),
  ),

  'phone-gadget-repair': picture(
    'blue',
    shadow(140, 182, 46),
    placed(
      { x: 140, y: 98, turn: -8 },
      lit(rect(-42, -78, 84, 158, C.ink, 14), 400),
      rect(-35, -64, 70, 130, C.mid, 5),
      faint(0.4, shape('M-35 -64 H20 L-35 20z', C.white)),
      line(
        'M35 -40 L8 -14 L18 12 L-10 30 L-4 66 M8 -14 L-22 -26 L-35 -14 M18 12 L35 22',
        C.white,
        3.5,
      ),
      rect(-10, -73, 20, 4, C.steel, 2),
    ),
    screwdriver({ x: 226, y: 84, turn: 112, size: 1.3 }),
  ),
};
