// Everything that ends clean, or free of pests.
import {
  inside,
  C,
  around,
  box,
  dot,
  drop,
  faint,
  foam,
  line,
  lit,
  oval,
  picture,
  placed,
  plant,
  rect,
  ring,
  shadow,
  shape,
  sparkle,
} from './kit.mjs';

const bottle = (x, y, fill, size = 1) =>
  placed(
    { x, y, size },
    lit(
      shape(
        'M-14 -44 c0 -8 6 -8 6 -16 h16 c0 8 6 8 6 16 v38 c0 4 -2 6 -6 6 h-16 c-4 0 -6 -2 -6 -6z',
        fill,
      ),
      3,
    ),
    rect(-14, -34, 28, 18, C.white),
    rect(-6, -70, 12, 11, C.ink),
    shape('M-20 -82 h26 c6 0 8 6 8 12 h-34z', C.ink),
    line('M-12 -68 C-12 -62 -9 -58 -10 -54', C.ink, 4),
  );

const shirt = (x, y, fill) =>
  placed(
    { x, y },
    lit(
      shape('M-18 0 C-10 9 10 9 18 0 L38 12 L30 34 L20 30 V66 H-20 V30 L-30 34 L-38 12z', fill),
      6,
    ),
  );

const germ = (x, y, size, fill) =>
  placed(
    { x, y, size },
    around(0, 0, 8, line('M0 -12 V-20', fill, 4) + dot(0, -20, 3.5, fill)),
    lit(dot(0, 0, 13, fill), 3),
    dot(-4, -4, 3, C.cream),
    dot(5, 3, 2, C.cream),
  );

const balloon = (x, y, fill) =>
  line(`M${x} ${y + 26} Q${x + 5} ${y + 50} ${x - 2} ${y + 74}`, C.steel, 2) +
  shape(`M${x - 5} ${y + 32} l5 -7 l5 7z`, fill) +
  lit(oval(x, y, 21, 26, fill), x + 7) +
  faint(0.5, oval(x - 8, y - 10, 4, 7, C.white));

const bristles = (y, width, height, fill) =>
  lit(
    shape(`M${-width * 0.7} ${y} H${width * 0.7} L${width} ${y + height} H${-width}z`, fill),
    width * 0.3,
  );

export const cleaning = {
  cleaning: picture(
    'oat',
    shadow(150, 178, 96),
    line('M222 24 L200 130', C.wood, 8),
    placed(
      { x: 199, y: 130, turn: 8 },
      rect(-16, -6, 32, 12, C.blue, 4),
      bristles(6, 28, 42, C.white),
      line('M-9 12 L-14 44 M0 12 V46 M9 12 L14 44', C.silver, 3),
    ),
    line('M102 108 C98 54 174 54 170 108', C.steel, 5),
    lit(shape('M96 104 H176 L166 172 c-1 5 -3 6 -7 6 H113 c-4 0 -6 -1 -7 -6z', C.mid), 146),
    rect(90, 98, 92, 14, C.blue, 7),
    foam([106, 96, 12], [124, 90, 15], [144, 94, 13], [162, 96, 11]),
    dot(142, 62, 5, C.white) + dot(122, 48, 4, C.white) + dot(156, 74, 3.5, C.white),
    bottle(68, 178, C.leaf),
  ),

  'pest-control': picture(
    'oat',
    dot(150, 92, 66, C.white),
    placed(
      { x: 150, y: 92, turn: 28 },
      line('M-8 -34 C-14 -50 -30 -52 -36 -46 M8 -34 C14 -50 30 -52 36 -46', C.ink, 4),
      line(
        'M-16 -12 L-36 -24 M-18 4 H-42 M-16 18 L-36 34 M16 -12 L36 -24 M18 4 H42 M16 18 L36 34',
        C.ink,
        5,
      ),
      oval(0, -26, 14, 12, C.ink),
      lit(oval(0, 8, 22, 34, C.bark), 2),
      line('M0 -18 V40', C.ink, 3),
    ),
    ring(150, 92, 66, C.clay, 13),
    line('M105 45 L195 139', C.clay, 13),
  ),

  laundry: picture(
    'sage',
    line('M-30 30 Q150 58 330 30', C.wood, 4),
    shirt(84, 46, C.mid),
    shirt(216, 46, C.gold),
    lit(rect(128, 48, 44, 66, C.white, 2), 400) + rect(128, 96, 44, 8, C.clay),
    [70, 98, 134, 166, 202, 230].map((x) => rect(x - 2.5, 38, 5, 14, C.bark, 2)).join(''),
    shadow(150, 180, 66),
    foam([120, 134, 14], [146, 128, 18], [174, 134, 14]),
    shape('M108 138 c10 -16 30 -14 40 -2 z', C.sky),
    lit(shape('M94 136 H206 L194 180 H106z', C.wood), 170),
    line('M100 150 H200 M104 164 H196', C.bark, 3),
    line('M122 140 L126 178 M150 140 V178 M178 140 L174 178', C.bark, 3),
    rect(88, 130, 124, 11, C.bark, 5),
  ),

  'sofa-mattress-cleaning': picture(
    'oat',
    shadow(144, 174, 104),
    rect(72, 158, 10, 16, C.bark) + rect(206, 158, 10, 16, C.bark),
    lit(rect(62, 62, 164, 84, C.mid, 20), 400),
    shape('M112 62 h46 v66 h-46z', C.sky),
    lit(rect(66, 118, 156, 42, C.blue, 10), 400),
    shape('M112 118 h46 v26 h-46z', C.mid),
    lit(rect(44, 96, 34, 66, C.mid, 15), 64) + lit(rect(210, 96, 34, 66, C.mid, 15), 230),
    line('M140 60 C150 20 210 60 262 14', C.ink, 9),
    shape('M106 76 L164 76 L148 56 H122z', C.gold),
    sparkle(98, 40, 1) + sparkle(200, 80, 0.8) + sparkle(92, 86, 0.6),
  ),

  'pressure-washing': picture(
    'blue',
    rect(-30, -30, 360, 184, '#A9B8CD'),
    line(
      'M-30 38 H330 M-30 76 H330 M-30 114 H330 M40 -30 V38 M120 -30 V38 M200 -30 V38 M280 -30 V38 M80 38 V76 M160 38 V76 M240 38 V76 M40 76 V114 M120 76 V114 M200 76 V114 M280 76 V114 M80 114 V154 M160 114 V154 M240 114 V154',
      '#97A7BF',
      3,
    ),
    // What is washed already.
    inside(
      shape('M-30 -30 H200 V42 C186 62 128 76 104 58 C74 66 36 66 -30 60z', C.white),
      rect(-30, -30, 360, 184, C.cream),
      line(
        'M-30 38 H330 M-30 76 H330 M40 -30 V38 M120 -30 V38 M200 -30 V38 M80 38 V76 M160 38 V76',
        '#E2D3B4',
        3,
      ),
    ),
    faint(0.75, shape('M186 112 L104 56 Q146 74 200 42z', C.pale)),
    foam([106, 58, 8], [122, 64, 10], [142, 66, 11], [162, 62, 10], [180, 54, 9], [197, 44, 8]),
    drop(96, 84, 0.6),
    drop(214, 72, 0.6),
    drop(120, 92, 0.5),
    shadow(150, 188, 56),
    line('M104 140 V108 H142 V140', C.ink, 6),
    lit(rect(94, 130, 58, 50, C.gold, 10), 128),
    rect(103, 139, 40, 13, C.ink, 4),
    [104, 144].map((x) => dot(x, 180, 12, C.ink) + dot(x, 180, 5, C.silver)).join(''),
    line('M146 166 C168 204 222 200 214 172', C.ink, 5),
    line('M186 114 L202 148', C.ink, 7),
    line('M199 144 L214 172', C.mid, 13) + line('M204 158 L192 168', C.ink, 8),
  ),

  'carpet-curtain-cleaning': picture(
    'oat',
    rect(96, 34, 108, 92, C.white, 4),
    rect(102, 40, 46, 80, C.sky) + rect(152, 40, 46, 80, C.sky),
    dot(180, 62, 10, C.gold),
    line('M58 26 H242', C.bark, 6) + dot(56, 26, 7, C.bark) + dot(244, 26, 7, C.bark),
    lit(shape('M68 28 h52 c2 50 -8 72 -24 88 l10 30 H68z', C.mid), 400),
    lit(shape('M232 28 h-52 c-2 50 8 72 24 88 l-10 30 h38z', C.mid), 400),
    line(
      'M80 32 V142 M92 32 C94 80 90 100 84 142 M220 32 V142 M208 32 C206 80 210 100 216 142',
      C.blue,
      3,
    ),
    rect(76, 112, 26, 7, C.gold, 3) + rect(198, 112, 26, 7, C.gold, 3),
    shape('M84 162 H216 L240 190 H60z', C.clay),
    shape('M94 166 H206 L222 186 H78z', C.cream),
    shape('M106 170 H194 L204 182 H96z', C.clay),
    line('M60 191 h180', C.cream, 3),
  ),

  disinfection: picture(
    'oat',
    germ(66, 60, 1, C.leaf),
    germ(236, 52, 0.85, C.clay),
    germ(58, 136, 0.75, C.clay),
    germ(240, 132, 1, C.leaf),
    lit(
      shape(
        'M150 26 C170 40 188 44 204 44 V92 C204 130 178 152 150 166 C122 152 96 130 96 92 V44 C112 44 130 40 150 26z',
        C.blue,
      ),
      150,
    ),
    shape(
      'M150 42 C166 52 178 56 190 57 V92 C190 120 172 138 150 150 C128 138 110 120 110 92 V57 C122 56 134 52 150 42z',
      C.mid,
    ),
    line('M126 96 L144 114 L176 76', C.white, 13),
  ),

  'event-cleaning': picture(
    'oat',
    balloon(78, 52, C.clay),
    balloon(112, 38, C.mid),
    balloon(52, 74, C.gold),
    shadow(184, 178, 62),
    line('M226 18 L182 118', C.wood, 8),
    placed(
      { x: 182, y: 118, turn: 16 },
      rect(-18, -6, 36, 13, C.blue, 5),
      bristles(7, 32, 48, C.gold),
      line('M-10 14 L-16 50 M0 14 V52 M10 14 L16 50', C.bark, 3),
    ),
    [
      [96, 166, 20, C.mid],
      [112, 178, -30, C.clay],
      [126, 164, 50, C.leaf],
      [84, 182, 70, C.gold],
      [136, 182, 10, C.blue],
      [66, 170, -15, C.leaf],
      [232, 172, 30, C.clay],
      [246, 184, -40, C.mid],
      [108, 160, 0, C.white],
      [144, 170, 80, C.white],
    ]
      .map(([x, y, turn, fill]) => placed({ x, y, turn }, rect(-5, -3, 10, 6, fill, 1)))
      .join(''),
  ),

  'pool-cleaning': picture(
    'oat',
    rect(-30, 96, 360, 134, C.cream),
    line('M-30 96 H330', C.wood, 4),
    plant(56, 98, 1),
    plant(252, 98, 0.85),
    shape('M34 118 H266 L312 230 H-12z', C.white),
    shape('M44 126 H256 L298 230 H2z', C.mid),
    faint(
      0.7,
      line(
        'M56 144 q12 -8 24 0 t24 0 t24 0 M168 140 q12 -8 24 0 t24 0 M44 178 q12 -8 24 0 t24 0 M190 182 q12 -8 24 0 t24 0 t24 0',
        C.sky,
        4,
      ),
    ),
    line('M216 140 V92 C216 78 236 78 236 92 M188 140 V92 C188 78 208 78 208 92', C.steel, 5) +
      line('M188 110 H216 M188 126 H216', C.steel, 5),
    line('M70 22 L130 144', C.gold, 7),
    placed(
      { x: 140, y: 160, turn: -8 },
      oval(0, 0, 30, 13, C.white),
      line('M-30 0 a30 13 0 1 0 60 0 a30 13 0 1 0 -60 0', C.ink, 4),
      shape('M-12 0 q8 -9 18 -2 q-8 8 -18 2z', C.leaf),
      shape('M4 5 q8 -6 15 0 q-8 5 -15 0z', C.clay),
    ),
  ),

  'junk-removal': picture(
    'blue',
    shadow(150, 176, 78),
    placed(
      { x: 122, y: 74, turn: -16 },
      lit(rect(-22, -46, 44, 70, C.wood, 4), 400),
      rect(-14, -38, 28, 20, C.cream, 2),
    ),
    placed({ x: 176, y: 66, turn: 14 }, box(-24, -22, 48, 50)),
    line('M148 86 V34 M148 34 l-14 -12 M148 34 l12 -14', C.clay, 7),
    lit(shape('M92 84 H208 L198 168 c-1 5 -4 8 -9 8 H111 c-5 0 -8 -3 -9 -8z', C.leaf), 170),
    line('M124 100 L128 160 M150 100 V160 M176 100 L172 160', C.fern, 6),
    rect(82, 76, 136, 15, C.fern, 7),
    lit(shape('M206 176 c-4 -26 6 -38 18 -42 l-4 -10 h16 l-4 10 c14 4 22 16 18 42z', C.ink), 400),
  ),
};
