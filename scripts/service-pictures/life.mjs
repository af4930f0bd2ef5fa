// Pets, lessons and parties.
import {
  C,
  dot,
  faint,
  foam,
  line,
  lit,
  oval,
  picture,
  placed,
  rect,
  shadow,
  shape,
  sparkle,
} from './kit.mjs';

const note = (x, y, fill, size = 1) =>
  placed({ x, y, size }, oval(0, 0, 8, 6, fill), line('M7 -1 V-30 C12 -26 18 -24 18 -16', fill, 4));

/** Fiesta flags on a string from one side to the other. */
const flags = (y) => {
  const fills = [C.clay, C.gold, C.mid, C.leaf];
  return (
    line(`M-30 ${y - 5} Q150 ${y + 31} 330 ${y - 5}`, C.bark, 2.5) +
    Array.from({ length: 12 }, (_, index) => {
      const x = -20 + index * 30;
      const sag = 13 * (1 - ((x + 9 - 150) / 154) ** 2);
      return shape(`M${x} ${y + sag} h20 l-10 22z`, fills[index % 4]);
    }).join('')
  );
};

export const life = {
  'dog-walking': picture(
    'blue',
    rect(-30, 154, 360, 76, C.leaf),
    lit(rect(42, 92, 10, 66, C.bark), 400) + lit(dot(47, 72, 32, C.fern), 52),
    faint(0.25, oval(156, 176, 78, 8, C.ink)),
    line('M96 104 C80 96 74 80 80 68', C.wood, 11),
    rect(100, 128, 13, 48, C.bark, 6) + rect(168, 128, 13, 48, C.bark, 6),
    lit(
      shape(
        'M92 112 c0 -14 12 -18 24 -18 h50 c20 0 26 12 26 26 v56 h-14 v-34 c-16 6 -44 6 -62 0 v34 h-14 v-42 c-6 -6 -10 -12 -10 -22z',
        C.wood,
      ),
      400,
    ),
    lit(
      shape(
        'M172 62 c0 -16 12 -24 26 -24 c12 0 20 6 24 16 l14 5 c6 3 5 16 -4 18 l-20 3 c-3 12 -8 18 -16 22 l-24 -8z',
        C.wood,
      ),
      400,
    ),
    shape('M178 42 c-14 0 -20 14 -16 34 c10 4 20 -4 22 -18z', C.bark),
    dot(205, 56, 3.5, C.ink) + oval(236, 62, 5, 4.5, C.ink),
    line('M176 84 L204 96', C.mid, 9),
    line('M194 96 C222 116 262 92 280 26', C.clay, 5),
    dot(194, 97, 5, C.gold),
  ),

  'pet-sitting': picture(
    'oat',
    shadow(140, 184, 88),
    lit(rect(66, 152, 146, 30, C.mid, 15), 400),
    line('M180 150 C218 156 222 116 206 104', C.ink, 12),
    lit(shape('M106 160 C98 110 116 88 140 88 C166 88 186 112 180 160z', C.ink), 400),
    lit(
      shape(
        'M106 40 L122 54 H158 L174 40 C178 60 178 70 174 80 C168 96 152 102 140 102 C128 102 112 96 106 80 C102 70 102 60 106 40z',
        C.ink,
      ),
      400,
    ),
    shape('M111 50 L120 58 L112 66z', C.clay) + shape('M169 50 L160 58 L168 66z', C.clay),
    oval(127, 72, 6, 7, C.gold) +
      oval(153, 72, 6, 7, C.gold) +
      oval(127, 72, 2, 6, C.ink) +
      oval(153, 72, 2, 6, C.ink),
    shape('M136 82 h8 l-4 5z', C.clay),
    line('M118 84 L98 80 M118 89 L99 92 M162 84 L182 80 M162 89 L181 92', C.silver, 1.8),
    shape(
      'M128 112 C134 106 146 106 152 112 C152 130 146 140 140 140 C134 140 128 130 128 112z',
      C.white,
    ),
    oval(126, 158, 12, 7, C.white) + oval(154, 158, 12, 7, C.white),
    lit(shape('M216 160 h48 l-6 22 h-36z', C.clay), 400) + oval(240, 160, 24, 6, C.bark),
  ),

  'pet-grooming': picture(
    'sage',
    shadow(150, 180, 88),
    lit(shape('M112 74 c0 -24 18 -34 38 -34 s38 10 38 34 v46 h-76z', C.wood), 400),
    shape('M114 54 c-22 -4 -30 18 -24 44 c14 4 24 -8 26 -26z', C.bark) +
      shape('M186 54 c22 -4 30 18 24 44 c-14 4 -24 -8 -26 -26z', C.bark),
    oval(150, 92, 22, 17, C.cream),
    dot(134, 70, 4.5, C.ink) + dot(166, 70, 4.5, C.ink),
    oval(150, 83, 8, 6, C.ink) +
      line('M150 88 V95 M141 97 Q146 101 150 96 Q154 101 159 97', C.ink, 2.5),
    foam([134, 38, 11], [150, 30, 14], [166, 38, 11]),
    foam(
      [84, 124, 14],
      [106, 118, 17],
      [130, 122, 14],
      [152, 118, 16],
      [176, 122, 14],
      [198, 118, 16],
      [218, 126, 12],
    ),
    lit(shape('M66 126 H234 C234 160 216 176 196 176 H104 C84 176 66 160 66 126z', C.mid), 400),
    rect(58, 120, 184, 13, C.blue, 6),
    dot(62, 84, 6, C.white) +
      dot(76, 62, 4, C.white) +
      dot(236, 78, 7, C.white) +
      dot(224, 54, 4, C.white),
  ),

  tutoring: picture(
    'oat',
    shadow(150, 178, 96),
    lit(rect(98, 130, 110, 20, C.mid, 4), 400) + rect(106, 134, 100, 12, C.white, 2),
    lit(rect(90, 110, 106, 20, C.clay, 4), 400) + rect(98, 114, 96, 12, C.white, 2),
    lit(rect(102, 90, 98, 20, C.leaf, 4), 400) + rect(110, 94, 88, 12, C.white, 2),
    shape('M122 62 h58 v20 c0 10 -58 10 -58 0z', C.ink),
    lit(shape('M151 32 L222 58 L151 84 L80 58z', C.blue), 400),
    line('M151 58 L206 66 V88', C.gold, 4) + rect(201, 86, 10, 16, C.gold, 3),
    shape(
      'M150 164 C124 150 92 150 66 158 V182 C92 174 124 174 150 188 C176 174 208 174 234 182 V158 C208 150 176 150 150 164z',
      C.blue,
    ),
    shape('M150 160 C126 146 96 146 72 153 V176 C96 169 126 170 150 183z', C.white),
    lit(shape('M150 160 C174 146 204 146 228 153 V176 C204 169 174 170 150 183z', C.white), 150),
    faint(
      0.8,
      line(
        'M84 160 q26 -5 52 5 M84 168 q26 -5 52 5 M164 165 q26 -10 52 -5 M164 173 q26 -10 52 -5',
        C.steel,
        2,
      ),
    ),
  ),

  'music-lessons': picture(
    'blue',
    shadow(150, 184, 46),
    placed(
      { x: 146, y: 122, turn: 14 },
      rect(-7, -104, 14, 84, C.bark, 3),
      rect(-11, -122, 22, 24, C.ink, 5),
      dot(-14, -116, 3.5, C.silver) +
        dot(14, -116, 3.5, C.silver) +
        dot(-14, -105, 3.5, C.silver) +
        dot(14, -105, 3.5, C.silver),
      lit(
        shape(
          'M0 -40 C26 -42 34 -24 28 -6 C26 2 44 8 44 28 C44 50 24 60 0 60 C-24 60 -44 50 -44 28 C-44 8 -26 2 -28 -6 C-34 -24 -26 -42 0 -40z',
          C.gold,
        ),
        10,
      ),
      dot(0, 2, 14, C.ink),
      rect(-16, 32, 32, 7, C.ink, 2),
      line('M-3 -100 V34 M3 -100 V34', C.cream, 1.5),
    ),
    note(66, 80, C.blue, 1.2),
    note(226, 62, C.clay, 1.1),
    note(234, 124, C.mid, 1),
    note(52, 136, C.leaf, 0.9),
  ),

  photography: picture(
    'sage',
    shadow(150, 186, 62),
    line('M150 126 L108 184 M150 126 L192 184 M150 126 V182', C.ink, 7),
    rect(134, 118, 32, 12, C.steel, 3),
    shape('M118 40 L128 24 H172 L182 40z', C.ink),
    lit(rect(76, 38, 148, 82, C.ink, 12), 400),
    rect(76, 56, 148, 44, C.blue),
    rect(88, 44, 22, 8, C.steel, 3) + rect(194, 44, 20, 8, C.clay, 3),
    dot(150, 80, 38, C.silver) +
      dot(150, 80, 31, C.ink) +
      dot(150, 80, 23, C.mid) +
      dot(150, 80, 12, C.ink),
    faint(0.8, oval(140, 69, 7, 5, C.white)),
    sparkle(206, 26, 1.4, C.gold),
  ),

  'catering-helpers': picture(
    'sage',
    shape('M22 146 H278 L253 230 H47z', C.white),
    faint(
      0.12,
      shape('M70 146 L58 230 H95z M150 146 L134 230 H172z M226 146 L217 230 H254z', C.ink),
    ),
    shadow(150, 150, 84),
    oval(150, 142, 88, 10, C.steel),
    oval(150, 139, 84, 8, C.silver),
    lit(shape('M84 136 C84 66 216 66 216 136z', C.silver), 176),
    faint(0.7, line('M100 120 C104 100 116 92 126 88', C.white, 7)),
    dot(150, 78, 9, C.gold),
    line(
      'M120 56 q-8 -10 0 -20 t0 -18 M150 54 q-8 -10 0 -20 t0 -18 M180 56 q-8 -10 0 -20 t0 -18',
      C.white,
      5,
    ),
    placed(
      { x: 250, y: 150 },
      shape('M-12 -46 h24 c2 18 -4 26 -12 26 s-14 -8 -12 -26z', C.sky),
      line('M0 -20 V-2 M-9 0 H9', C.steel, 3),
    ),
    placed(
      { x: 50, y: 150 },
      shape('M-12 -46 h24 c2 18 -4 26 -12 26 s-14 -8 -12 -26z', C.clay),
      line('M0 -20 V-2 M-9 0 H9', C.steel, 3),
    ),
  ),

  'event-setup': picture(
    'blue',
    flags(8),
    shadow(150, 180, 104),
    line('M68 88 V178 M232 88 V178', C.steel, 6),
    shape('M150 40 L52 88 H248z', C.white),
    shape('M150 40 L52 88 H91z M150 40 L130 88 H170z M150 40 L209 88 H248z', C.clay),
    Array.from({ length: 5 }, (_, index) =>
      shape(
        `M${52 + index * 39.2} 88 h39.2 v4 a19.6 14 0 0 1 -39.2 0z`,
        index % 2 ? C.white : C.clay,
      ),
    ).join(''),
    lit(shape('M98 134 H202 L208 176 H92z', C.gold), 400) + rect(92, 128, 116, 10, C.white, 4),
    dot(126, 122, 7, C.leaf) + dot(138, 118, 8, C.clay) + dot(150, 122, 7, C.mid),
    lit(rect(164, 112, 24, 17, C.blue, 3), 400),
  ),
};
