// Wheels, on the road or on a lift, and what they carry.
import {
  C,
  around,
  box,
  dot,
  foam,
  line,
  lit,
  picture,
  placed,
  rect,
  ring,
  shadow,
  shape,
  wheel,
  wrench,
} from './kit.mjs';

/** Seen from the side, 150 long, its wheels on the ground at 0. */
const car = (fill) =>
  lit(
    shape(
      'M-76 -18 C-76 -36 -66 -40 -48 -42 L-30 -66 C-27 -70 -24 -72 -18 -72 H20 C27 -72 30 -70 34 -65 L50 -42 C68 -40 76 -36 76 -22 V-14 H-76z',
      fill,
    ),
    400,
  ) +
  shape('M-34 -44 L-21 -62 c1 -2 3 -3 6 -3 h11 v21z', C.pale) +
  shape('M2 -44 V-65 h17 c4 0 6 1 8 4 l12 17z', C.pale) +
  rect(68, -32, 8, 8, C.gold, 2) +
  rect(-76, -32, 7, 8, C.clay, 2) +
  line('M-1 -42 V-16 M6 -34 h9', C.ink, 2) +
  wheel(-44, -14, 15) +
  wheel(44, -14, 15);

export const vehicles = {
  'help-moving': picture(
    'sage',
    shadow(156, 174, 104),
    lit(rect(96, 44, 112, 106, C.mid, 6), 400),
    rect(104, 54, 96, 84, C.blue, 3),
    box(110, 96, 40, 42) + box(152, 104, 42, 34) + box(118, 62, 36, 33) + box(158, 72, 32, 31),
    lit(shape('M208 80 h30 c8 0 12 3 15 10 l10 26 v34 h-55z', C.white), 400),
    shape('M218 90 h18 c5 0 7 2 9 6 l7 20 h-34z', C.sky),
    rect(90, 146, 174, 10, C.ink, 3) + rect(254, 132, 9, 9, C.gold, 2),
    wheel(126, 158, 16) + wheel(228, 158, 16),
    box(38, 132, 46, 42),
  ),

  towing: picture(
    'blue',
    shadow(150, 174, 120),
    line('M124 132 L72 58', C.ink, 8) + line('M72 58 V96', C.steel, 4),
    placed({ x: 82, y: 158, turn: 15, size: 0.82 }, car(C.clay)),
    lit(rect(116, 118, 92, 32, C.gold, 4), 400),
    lit(shape('M186 72 h32 c9 0 13 4 16 11 l9 24 c14 2 18 8 18 18 v25 h-75z', C.gold), 400),
    shape('M196 82 h20 c5 0 8 2 10 7 l7 18 h-37z', C.sky),
    rect(196, 62, 20, 10, C.clay, 4),
    rect(112, 146, 152, 10, C.ink, 3) + rect(252, 126, 9, 9, C.white, 2),
    wheel(142, 158, 16) + wheel(232, 158, 16),
  ),

  'car-mechanic': picture(
    'blue',
    shadow(140, 176, 96),
    placed({ x: 134, y: 174, size: 1.12 }, car(C.blue)),
    line('M190 124 L226 74', C.blue, 8) + line('M206 126 L216 92', C.steel, 4),
    rect(184, 118, 32, 12, C.ink, 3) +
      rect(190, 112, 10, 8, C.steel) +
      rect(203, 110, 8, 9, C.gold),
    wrench({ x: 74, y: 44, turn: 32, size: 1.25 }),
    lit(rect(228, 146, 50, 32, C.clay, 4), 260) +
      line('M242 146 v-9 h22 v9', C.ink, 5) +
      rect(228, 156, 50, 4, C.brick),
  ),

  'car-wash': picture(
    'sage',
    shadow(150, 176, 92),
    rect(86, 148, 24, 26, C.ink, 5) + rect(190, 148, 24, 26, C.ink, 5),
    lit(shape('M102 90 L114 54 c2 -6 6 -8 12 -8 h48 c6 0 10 2 12 8 l12 36z', C.mid), 400),
    shape('M114 88 L122 62 c1 -4 3 -5 7 -5 h42 c4 0 6 1 7 5 l8 26z', C.pale),
    lit(rect(78, 86, 144, 70, C.mid, 20), 400),
    dot(102, 114, 12, C.white) +
      dot(198, 114, 12, C.white) +
      dot(102, 114, 6, C.gold) +
      dot(198, 114, 6, C.gold),
    rect(124, 108, 52, 14, C.blue, 6) +
      rect(78, 138, 144, 10, C.blue, 4) +
      rect(132, 136, 36, 14, C.white, 2),
    foam(
      [110, 46, 13],
      [130, 36, 17],
      [154, 32, 18],
      [176, 40, 15],
      [192, 52, 10],
      [88, 84, 12],
      [104, 78, 9],
      [216, 86, 13],
      [206, 76, 8],
    ),
    dot(70, 50, 6, C.white) +
      dot(226, 42, 5, C.white) +
      dot(56, 76, 4, C.white) +
      dot(240, 66, 7, C.white),
    placed(
      { x: 250, y: 172 },
      lit(rect(-20, -16, 40, 22, C.gold, 6), 400),
      dot(-8, -8, 2.5, C.bark),
      dot(4, -2, 2.5, C.bark),
      dot(11, -9, 2, C.bark),
    ),
  ),

  'bicycle-repair': picture(
    'sage',
    shadow(150, 176, 96),
    [92, 208]
      .map(
        (x) =>
          ring(x, 134, 38, C.ink, 7) +
          around(x, 134, 12, line(`M${x} 134 V99`, C.steel, 1.2)) +
          dot(x, 134, 5, C.steel),
      )
      .join(''),
    line(
      'M92 134 L128 82 H188 L144 134 H92 M128 82 L144 134 M122 66 L128 82 M208 134 L184 62',
      C.clay,
      7,
    ),
    rect(104, 58, 36, 9, C.ink, 4),
    line('M184 62 L178 54 H200 C210 54 210 68 200 68', C.ink, 6),
    ring(144, 134, 11, C.gold, 5) + line('M144 134 L154 152 M148 153 h13', C.ink, 5),
  ),

  'motorcycle-mechanic': picture(
    'oat',
    shadow(150, 178, 102),
    wheel(88, 146, 30) + wheel(216, 146, 30),
    ring(88, 146, 20, C.ink, 1) + ring(216, 146, 20, C.ink, 1),
    line('M216 146 L188 66', C.steel, 8),
    line('M88 146 H150', C.steel, 7),
    lit(shape('M118 112 H178 L172 150 H126z', C.ink), 400) +
      line('M128 124 H172 M128 134 H170', C.steel, 3),
    line('M136 152 H64', C.silver, 8),
    shape('M186 116 C196 100 238 100 250 134 C234 118 206 116 194 126z', C.clay),
    lit(
      shape(
        'M74 88 C92 82 120 92 130 98 H190 L196 84 C180 70 150 70 138 86 C120 84 96 76 62 78z',
        C.clay,
      ),
      400,
    ),
    shape('M66 76 C92 70 120 74 138 86 L128 94 C104 92 84 88 62 88z', C.ink),
    line('M188 66 L176 52 H160', C.ink, 7),
    dot(204, 78, 12, C.gold) + dot(204, 78, 6, C.white),
  ),

  'tyre-vulcanizing': picture(
    'sage',
    shadow(136, 178, 70),
    around(130, 102, 24, rect(124, 24, 12, 12, C.ink, 2)),
    lit(dot(130, 102, 73, C.ink), 400),
    ring(130, 102, 54, C.steel, 2),
    dot(130, 102, 40, C.silver),
    around(130, 102, 5, shape('M125 96 L121 68 H139 L135 96z', C.steel)),
    dot(130, 102, 10, C.ink),
    placed(
      { x: 86, y: 62, turn: -46 },
      rect(-15, -9, 30, 18, C.clay, 4),
      line('M-6 0 h12 M0 -5 v10', C.white, 3),
    ),
    line('M176 150 C200 190 214 180 232 172', C.ink, 5),
    line('M236 62 V100', C.steel, 6) + rect(216, 54, 40, 11, C.ink, 5),
    lit(rect(226, 92, 20, 82, C.mid, 5), 238) + rect(210, 172, 52, 8, C.ink, 3),
  ),
};
