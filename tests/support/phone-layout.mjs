// Lays a drawn screen out as the phone does. Browsers read some styles otherwise, and a test renderer reads none: words
// that the phone squeezes to nothing would pass every other check.
import {
  Align,
  Direction,
  Display,
  Edge,
  Errata,
  FlexDirection,
  Gutter,
  Justify,
  loadYoga,
  MeasureMode,
  Overflow,
  PositionType,
  Wrap,
} from 'yoga-layout/load';

const ALIGN = {
  auto: Align.Auto,
  baseline: Align.Baseline,
  center: Align.Center,
  'flex-end': Align.FlexEnd,
  'flex-start': Align.FlexStart,
  'space-around': Align.SpaceAround,
  'space-between': Align.SpaceBetween,
  stretch: Align.Stretch,
};

const CHOICES = {
  alignContent: ALIGN,
  alignItems: ALIGN,
  alignSelf: ALIGN,
  display: { flex: Display.Flex, none: Display.None },
  flexDirection: {
    column: FlexDirection.Column,
    'column-reverse': FlexDirection.ColumnReverse,
    row: FlexDirection.Row,
    'row-reverse': FlexDirection.RowReverse,
  },
  flexWrap: { nowrap: Wrap.NoWrap, wrap: Wrap.Wrap, 'wrap-reverse': Wrap.WrapReverse },
  justifyContent: {
    center: Justify.Center,
    'flex-end': Justify.FlexEnd,
    'flex-start': Justify.FlexStart,
    'space-around': Justify.SpaceAround,
    'space-between': Justify.SpaceBetween,
    'space-evenly': Justify.SpaceEvenly,
  },
  overflow: { hidden: Overflow.Hidden, scroll: Overflow.Scroll, visible: Overflow.Visible },
  positionType: { absolute: PositionType.Absolute, relative: PositionType.Relative },
};

const AMOUNTS = [
  ...['flex', 'flexGrow', 'flexShrink', 'flexBasis', 'aspectRatio', 'width', 'height'],
  ...['minWidth', 'minHeight', 'maxWidth', 'maxHeight'],
];

const EDGES = {
  '': Edge.All,
  Bottom: Edge.Bottom,
  End: Edge.End,
  Horizontal: Edge.Horizontal,
  Left: Edge.Left,
  Right: Edge.Right,
  Start: Edge.Start,
  Top: Edge.Top,
  Vertical: Edge.Vertical,
};

let loading;

const isAmount = (value) => typeof value === 'number' || typeof value === 'string';
const setter = (name) => `set${name[0].toUpperCase()}${name.slice(1)}`;

function applyStyle(node, style) {
  const choices = { ...style, positionType: style.position };
  for (const [name, values] of Object.entries(CHOICES)) {
    if (choices[name] in values) node[setter(name)](values[choices[name]]);
  }
  for (const name of AMOUNTS) if (isAmount(style[name])) node[setter(name)](style[name]);
  for (const [name, edge] of Object.entries(EDGES)) {
    const [margin, padding, border] = [`margin${name}`, `padding${name}`, `border${name}Width`];
    const offset = name.toLowerCase() || 'inset';
    if (isAmount(style[margin])) node.setMargin(edge, style[margin]);
    if (isAmount(style[padding])) node.setPadding(edge, style[padding]);
    if (isAmount(style[border])) node.setBorder(edge, style[border]);
    if (isAmount(style[offset])) node.setPosition(edge, style[offset]);
  }
  const { gap, rowGap = gap, columnGap = gap } = style;
  if (isAmount(rowGap)) node.setGap(Gutter.Row, rowGap);
  if (isAmount(columnGap)) node.setGap(Gutter.Column, columnGap);
}

/** What a native view brings along by itself. */
const OWN_STYLES = {
  ActivityIndicator: () => ({ width: 20, height: 20 }),
  AndroidSwitch: () => ({ width: 47, height: 27 }),
  Modal: (window) => ({ position: 'absolute', top: 0, left: 0, ...window }),
  RCTScrollView: () => ({ flexGrow: 1, flexShrink: 1, overflow: 'scroll' }),
};

const wordsOf = (piece) =>
  typeof piece === 'string' ? piece : (piece.children ?? []).map(wordsOf).join('');

const flat = (style) =>
  Array.isArray(style) ? Object.assign({}, ...style.map(flat)) : (style ?? {});

/** Roughly as wide and high as in the phone's typeface. */
function measure(words, { fontSize = 14, lineHeight = fontSize * 1.2 }) {
  const whole = words.length * fontSize * 0.55;
  return (room, mode) => {
    const width = mode === MeasureMode.Undefined ? whole : Math.min(whole, room);
    return { width, height: lineHeight * Math.max(1, Math.ceil(whole / Math.max(width, 1))) };
  };
}

/** The words of a drawn screen, as the test renderer gives it, that have no room on a phone. */
export async function wordsWithoutRoom(drawn, window) {
  const { Config, Node } = await (loading ??= loadYoga());
  const config = Config.create();
  config.setErrata(Errata.All); // as React Native sets it
  const words = [];

  const build = (piece, contentStyle) => {
    const style = { ...flat(piece.props.style), ...flat(contentStyle) };
    const node = Node.createWithConfig(config);
    applyStyle(node, { ...OWN_STYLES[piece.type]?.(window), ...style });
    if (piece.type === 'Text') {
      const text = wordsOf(piece);
      node.setMeasureFunc(measure(text, style));
      words.push({ text, node });
      return node;
    }
    const { horizontal, contentContainerStyle } = piece.props;
    const direction = { flexDirection: horizontal ? 'row' : 'column' };
    const content = piece.type === 'RCTScrollView' && [direction, contentContainerStyle];
    const parts = (piece.children ?? []).filter((part) => typeof part !== 'string');
    parts.forEach((part, at) => node.insertChild(build(part, part.type === 'View' && content), at));
    return node;
  };

  const root = Node.createWithConfig(config);
  applyStyle(root, window);
  [drawn].flat().forEach((piece, at) => root.insertChild(build(piece), at));
  root.calculateLayout(window.width, window.height, Direction.LTR);
  const squeezed = words.filter(({ text, node }) => text.trim() && !hasRoom(node));
  root.freeRecursive();
  return squeezed.map(({ text }) => text);
}

function hasRoom(node) {
  for (let above = node; above; above = above.getParent()) {
    if (above.getDisplay() === Display.None) return true;
  }
  return node.getComputedWidth() >= 1 && node.getComputedHeight() >= 1;
}
