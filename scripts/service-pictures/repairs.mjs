// Work on the house itself.
import {
  C,
  around,
  dot,
  drop,
  faint,
  line,
  lit,
  oval,
  picture,
  placed,
  plant,
  rect,
  screwdriver,
  shadow,
  shape,
} from './kit.mjs';

const brickRow = (y, from, count, step = 36) =>
  Array.from({ length: count }, (_, index) =>
    rect(from + index * step, y, step - 4, 16, index % 3 === 1 ? C.brick : C.clay, 2),
  ).join('');

const cloud = (x, y, size) =>
  placed(
    { x, y, size },
    faint(
      0.8,
      dot(0, 0, 9, C.white),
      dot(12, -5, 12, C.white),
      dot(26, 0, 9, C.white),
      rect(0, 0, 26, 9, C.white),
    ),
  );

export const repairs = {
  plumbing: picture(
    'sage',
    shadow(150, 176, 84),
    rect(131, 62, 20, 76, C.steel, 4),
    line('M141 76 C141 34 204 34 204 84', C.steel, 20),
    line('M137 74 C137 28 204 26 206 70', C.silver, 6),
    rect(192, 82, 24, 10, C.ink, 4),
    line('M141 60 L112 46', C.steel, 8),
    dot(110, 45, 8, C.mid),
    drop(204, 112, 1.15),
    lit(shape('M70 136 h160 v8 c0 20 -14 32 -34 32 h-92 c-20 0 -34 -12 -34 -32z', C.white), 176),
    rect(62, 130, 176, 12, C.silver, 6),
  ),

  electrical: picture(
    'oat',
    line('M132 -30 V34', C.ink, 4),
    faint(0.3, dot(132, 88, 60, C.gold)),
    faint(0.4, dot(132, 88, 47, C.gold)),
    lit(
      shape('M120 52 h24 c2 12 22 18 22 40 a34 34 0 0 1 -68 0 c0 -22 20 -28 22 -40z', C.gold),
      142,
    ),
    line('M122 92 l7 -12 l7 12 l7 -12', C.white, 4),
    rect(117, 32, 30, 24, C.blue, 4),
    faint(0.3, rect(117, 40, 30, 3, C.white), rect(117, 47, 30, 3, C.white)),
    lit(rect(196, 82, 44, 56, C.white, 8), 224),
    rect(207, 94, 5, 12, C.ink, 2),
    rect(224, 94, 5, 12, C.ink, 2),
    line('M218 128 C218 172 250 150 254 184', C.ink, 5),
    lit(rect(204, 114, 28, 20, C.mid, 5), 220),
  ),

  roofing: picture(
    'blue',
    cloud(52, 44, 1),
    cloud(224, 30, 0.8),
    shadow(150, 172, 92),
    lit(rect(92, 96, 116, 74, C.cream), 160),
    rect(108, 118, 26, 52, C.mid, 2),
    dot(129, 146, 2, C.white),
    rect(152, 116, 38, 28, C.white, 2),
    rect(156, 120, 30, 20, C.sky),
    line('M171 120 v20', C.white, 3),
    lit(shape('M106 42 h88 l36 62 h-160z', C.clay), 152),
    line('M97 58 H203 M88 74 H212 M79 90 H221', C.brick, 3),
    line(
      'M120 42 L113 58 M150 42 V58 M180 42 L187 58 M104 74 L108 58 M132 58 V74 M168 58 V74 M196 74 L192 58 M116 74 L113 90 M150 74 V90 M184 74 L187 90',
      C.brick,
      2.5,
    ),
    rect(66, 101, 168, 7, C.white, 3),
    line('M204 174 L186 62 M226 174 L208 62', C.gold, 5),
    line('M202 162 h22 M199 144 h22 M196 126 h22 M193 108 h22 M190 90 h22 M188 74 h22', C.gold, 4),
  ),

  carpentry: picture(
    'blue',
    shadow(150, 180, 100),
    line('M88 138 L76 178 M104 138 L116 178 M196 138 L184 178 M212 138 L224 178', C.bark, 8),
    lit(rect(46, 112, 208, 28, C.wood, 3), 400),
    line('M60 122 h46 M122 130 h56 M196 121 h44', C.bark, 2),
    rect(151, 112, 4, 18, C.bark),
    placed(
      { x: 152, y: 118, turn: -28 },
      shape('M-44 -8 L66 -44 L66 8 L-44 8z', C.silver),
      shape(`M-44 8 ${'l5 7 l5 -7 '.repeat(11)}z`, C.steel),
      lit(shape('M62 -48 h24 c14 0 22 10 20 24 l-6 28 c-2 8 -8 12 -16 12 h-22z', C.blue), 86),
      shape('M74 -32 h10 c5 0 8 3 7 8 l-4 18 h-13z', C.cream),
    ),
  ),

  painting: picture(
    'sage',
    shape(
      'M84 26 h96 v70 c0 8 -12 8 -12 0 v-6 c0 -8 -14 -8 -14 0 v22 c0 8 -12 8 -12 0 v-18 h-58z',
      C.mid,
    ),
    faint(0.16, rect(84, 26, 22, 68, C.white), rect(132, 26, 20, 68, C.white)),
    line('M184 84 h14 v34 h-64 v16', C.steel, 6),
    lit(rect(78, 68, 106, 32, C.blue, 12), 400),
    faint(0.25, rect(86, 74, 90, 6, C.white, 3)),
    lit(rect(125, 130, 18, 48, C.clay, 8), 136),
    shadow(222, 180, 36),
    lit(rect(192, 132, 58, 48, C.silver, 4), 228),
    rect(192, 144, 58, 22, C.gold),
    oval(221, 132, 29, 8, C.steel),
    oval(221, 132, 23, 5.5, C.mid),
    line('M192 134 C194 104 248 104 250 134', C.steel, 3),
  ),

  'masonry-tiling': picture(
    'blue',
    shadow(150, 174, 96),
    rect(62, 86, 176, 88, C.cream, 2),
    brickRow(154, 64, 5),
    brickRow(134, 64, 1, 20) + brickRow(134, 84, 4) + rect(228, 134, 8, 16, C.clay, 2),
    brickRow(114, 64, 5),
    brickRow(94, 64, 1, 20) + brickRow(94, 84, 3),
    rect(192, 84, 48, 28, '#E9F1FD'),
    brickRow(74, 64, 2),
    rect(62, 88, 74, 5, C.cream),
    placed(
      { x: 178, y: 76, turn: 24 },
      line('M-8 0 h24 v-12', C.steel, 6),
      lit(shape('M-76 0 L-44 -24 H0 V24 H-44z', C.silver), 400),
      shape('M-70 0 L-42 -20 H-4 V0z', '#E4EAF2'),
      lit(rect(14, -22, 56, 16, C.blue, 8), 400),
    ),
  ),

  'water-pump': picture(
    'sage',
    shadow(150, 174, 90),
    line('M58 64 H92 V110', C.steel, 11),
    line('M226 130 H246 V92', C.steel, 11),
    rect(236, 80, 20, 14, C.clay, 4),
    rect(96, 148, 10, 26, C.ink, 2),
    rect(134, 148, 10, 26, C.ink, 2),
    lit(rect(82, 40, 76, 118, C.mid, 34), 124),
    faint(0.3, rect(94, 60, 9, 72, C.white, 4)),
    dot(120, 84, 17, C.white),
    line('M120 84 L129 75', C.clay, 4),
    line('M158 130 h20', C.steel, 12),
    lit(rect(172, 108, 58, 46, C.gold, 12), 208),
    line('M190 116 v30 M200 116 v30 M210 116 v30', C.bark, 3),
    rect(166, 154, 72, 18, C.ink, 4),
    drop(58, 92, 1),
  ),

  welding: picture(
    'blue',
    shadow(150, 178, 92),
    lit(rect(60, 146, 180, 14, C.steel, 2), 400) +
      rect(72, 160, 14, 20, C.ink) +
      rect(214, 160, 14, 20, C.ink),
    lit(shape('M78 52 c0 -22 76 -22 76 0 v52 c0 20 -18 34 -38 34 s-38 -14 -38 -34z', C.blue), 122),
    rect(86, 62, 60, 30, C.ink, 5),
    rect(92, 68, 48, 18, C.leaf, 3),
    faint(0.5, shape('M96 68 h14 l-10 18 h-8 v-14z', C.white)),
    line('M256 78 L214 128', C.ink, 13),
    line('M214 128 L200 143', C.gold, 6),
    around(196, 144, 12, line('M196 126 V114', C.gold, 4)),
    around(
      196,
      144,
      6,
      `<g transform="rotate(15 196 144)">${line('M196 120 V104', C.clay, 3)}</g>`,
    ),
    dot(196, 144, 13, C.gold),
    dot(196, 144, 7, C.white),
  ),

  'furniture-assembly': picture(
    'sage',
    shadow(132, 176, 70),
    lit(rect(74, 40, 106, 134, C.wood, 4), 400),
    rect(83, 49, 88, 34, C.bark) + rect(83, 91, 88, 34, C.bark) + rect(83, 133, 88, 33, C.bark),
    rect(92, 60, 8, 23, C.mid) + rect(101, 56, 9, 27, C.clay) + rect(111, 62, 7, 21, C.gold),
    placed({ x: 148, y: 125, size: 0.48 }, plant(0, 0)),
    placed(
      { x: 208, y: 58, turn: 8 },
      lit(rect(0, 0, 18, 100, C.wood, 2), 400),
      dot(9, 12, 2.5, C.bark),
      dot(9, 88, 2.5, C.bark),
    ),
    line('M184 70 h14 M184 148 h8', C.white, 4),
    screwdriver({ x: 226, y: 176, turn: 184, size: 0.9 }),
  ),

  'fence-gate-repair': picture(
    'sage',
    cloud(132, 24, 0.8),
    rect(-30, 112, 86, 48, C.cream) + rect(244, 112, 86, 48, C.cream),
    rect(-30, 106, 86, 8, C.wood) + rect(244, 106, 86, 8, C.wood),
    shadow(150, 172, 116),
    line('M84 74 Q150 26 216 74', C.blue, 7),
    [92, 110, 128, 146, 164, 182, 200, 216]
      .map((x) =>
        line(`M${x - 4} ${74 - 24 * Math.sin(((x - 88) / 124) * Math.PI)} V166`, C.blue, 5),
      )
      .join(''),
    line('M84 96 H216 M84 150 H216', C.blue, 7),
    rect(146, 74, 8, 94, C.blue),
    dot(139, 122, 5, C.gold) + dot(161, 122, 5, C.gold),
    lit(rect(50, 58, 34, 114, C.cream, 2), 70) + rect(45, 50, 44, 12, C.wood, 3),
    lit(rect(216, 58, 34, 114, C.cream, 2), 236) + rect(211, 50, 44, 12, C.wood, 3),
    dot(67, 42, 9, C.gold) + dot(233, 42, 9, C.gold),
  ),

  landscaping: picture(
    'blue',
    cloud(206, 32, 0.9),
    rect(-30, 154, 360, 76, C.leaf),
    faint(0.5, oval(150, 156, 180, 10, C.fern)),
    plant(76, 172, 1.15),
    plant(232, 176, 0.95),
    placed(
      { x: 150, y: 96, turn: -14 },
      line('M30 -18 C76 -34 76 40 34 30', C.blue, 9),
      line('M-34 18 L-74 -22', C.mid, 13),
      shape('M-88 -26 L-70 -44 L-62 -30 L-76 -16z', C.blue),
      lit(shape('M-36 -24 h72 l6 62 h-84z', C.mid), 10),
      rect(-40, -32, 80, 12, C.blue, 5),
    ),
    drop(60, 104, 0.5) + drop(72, 92, 0.5) + drop(76, 114, 0.5) + drop(88, 100, 0.5),
  ),
};
