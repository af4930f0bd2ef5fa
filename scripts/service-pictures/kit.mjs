// The common language of the service pictures: a wall and a floor in a soft tint of the app, a pale disc behind the
// subject, bold shapes lit from the left, and no words. All are drawn on a sheet of 300 by 200.
const WIDTH = 300;
const HEIGHT = 200;

export const C = {
  ink: '#172638',
  blue: '#003D9B',
  mid: '#3F7AD1',
  sky: '#A9C7F2',
  pale: '#DCE8FA',
  white: '#FFFFFF',
  silver: '#C9D3E0',
  steel: '#8996A7',
  gold: '#E8B84B',
  wood: '#C99A5B',
  bark: '#8F6A3A',
  cream: '#F5EBD6',
  leaf: '#62A886',
  fern: '#28604A',
  clay: '#D0705A',
  brick: '#B4553F',
};

const TINTS = {
  blue: { wall: '#D6E4FA', disc: '#E9F1FD', floor: '#BCD2F3' },
  oat: { wall: '#F3E6CB', disc: '#FAF3E3', floor: '#E4CFA3' },
  sage: { wall: '#D5EADF', disc: '#EAF5EF', floor: '#B5D8C6' },
};

export const rect = (x, y, width, height, fill, radius = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}"/>`;

export const dot = (x, y, radius, fill) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`;

export const oval = (x, y, radiusX, radiusY, fill) =>
  `<ellipse cx="${x}" cy="${y}" rx="${radiusX}" ry="${radiusY}" fill="${fill}"/>`;

export const shape = (path, fill) => `<path d="${path}" fill="${fill}"/>`;

export const line = (path, colour, width) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

export const ring = (x, y, radius, colour, width) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="none" stroke="${colour}" stroke-width="${width}"/>`;

export const faint = (opacity, ...parts) => `<g opacity="${opacity}">${parts.join('')}</g>`;

export const placed = ({ x = 0, y = 0, turn = 0, size = 1 }, ...parts) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size})">${parts.join('')}</g>`;

/** The same parts, each turned by an equal share of a circle around a point. */
export const around = (x, y, count, part) =>
  Array.from(
    { length: count },
    (_, index) => `<g transform="rotate(${(360 / count) * index} ${x} ${y})">${part}</g>`,
  ).join('');

let clips = 0;

/** Parts cut off at the outline of a shape. */
export function inside(outline, ...parts) {
  clips += 1;
  return `<clipPath id="clip-${clips}">${outline}</clipPath>
    <g clip-path="url(#clip-${clips})">${parts.join('')}</g>`;
}

/** One shape with its right side, from `from` on, in the shade. */
export const lit = (element, from) =>
  element + inside(element, faint(0.13, rect(from, -200, 600, 600, C.ink)));

export const shadow = (x, y, radius) => faint(0.16, oval(x, y, radius, radius * 0.1, C.ink));

// Things that stand in more than one picture

export const wheel = (x, y, radius) =>
  dot(x, y, radius, C.ink) + dot(x, y, radius * 0.56, C.silver) + dot(x, y, radius * 0.2, C.steel);

export const sparkle = (x, y, size, fill = C.white) =>
  placed(
    { x, y, size },
    shape('M0 -10 Q1.6 -1.6 10 0 Q1.6 1.6 0 10 Q-1.6 1.6 -10 0 Q-1.6 -1.6 0 -10z', fill),
  );

export const drop = (x, y, size, fill = C.mid) =>
  placed({ x, y, size }, shape('M0 -10 C5 -3 7 1 7 4 A7 7 0 0 1 -7 4 C-7 1 -5 -3 0 -10z', fill));

export const foam = (...bubbles) =>
  bubbles.map(([x, y, radius]) => dot(x, y, radius, C.white)).join('') +
  bubbles
    .map(([x, y, radius]) =>
      faint(0.5, dot(x + radius * 0.25, y + radius * 0.25, radius * 0.6, C.pale)),
    )
    .join('');

export const plant = (x, y, size = 1) =>
  placed(
    { x, y, size },
    shape('M0 -16 C-16 -22 -20 -36 -16 -46 C-4 -42 1 -30 0 -16z', C.leaf),
    shape('M0 -16 C16 -20 22 -32 19 -42 C6 -40 -1 -30 0 -16z', C.fern),
    shape('M0 -14 C-7 -30 -5 -48 1 -56 C8 -46 7 -28 0 -14z', C.leaf),
    lit(shape('M-13 -18 h26 l-4 18 h-18z', C.clay), 2),
  );

/** Points to the right and lies along its length. */
export const screwdriver = ({ x, y, turn, size = 1 }) =>
  placed(
    { x, y, turn, size },
    lit(rect(-34, -7, 34, 14, C.gold, 6), -400),
    rect(-30, -2, 26, 4, C.bark, 2),
    rect(0, -2.5, 34, 5, C.steel, 1),
    shape('M34 -4 h6 v8 h-6z', C.ink),
  );

export const wrench = ({ x, y, turn, size = 1 }) =>
  placed(
    { x, y, turn, size },
    line('M0 0 H46', C.steel, 9),
    shape('M-14 -10 A14 14 0 0 1 8 -9 L8 9 A14 14 0 0 1 -14 10 L-3 5 V-5z', C.steel),
    dot(48, 0, 8, C.steel),
    dot(48, 0, 3.5, C.pale),
  );

export const box = (x, y, width, height) =>
  lit(rect(x, y, width, height, C.wood, 2), x + width * 0.62) +
  rect(x + width * 0.42, y, width * 0.16, height * 0.42, C.cream);

/**
 * A whole picture, seen from a little further off than its parts are drawn: the request form shows a strip of it that is
 * only half as high as wide, and the subject has to fit in there too. What reaches an edge is drawn beyond it.
 */
export function picture(tint, ...parts) {
  const { wall, disc, floor } = TINTS[tint];
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}">
    <g transform="translate(18 11) scale(0.88)">
    ${rect(-50, -50, 400, 300, wall)}${dot(150, 90, 82, disc)}${rect(-50, 154, 400, 96, floor)}
    ${parts.join('')}</g></svg>`;
}
