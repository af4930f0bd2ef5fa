/**
 * What TalkBack says of a screen. Every prop that reaches a view goes through what React Native does with it on Android
 * (BaseViewManager.java), and whatever one can stop at is put into words, in its order:
 *
 *   Confirm and pay ₱1,500.00, busy [button] (disabled)
 *   The Service Provider is taken at that time. [alert] {live polite}
 *
 * "{live …}" is read out by itself when it changes. "↳" stands before a stop inside the one above it, `~lost in "Price"~`
 * before a text that has none of its own: something with a name that stands directly in what scrolls is one item there,
 * and its name is all that is said.
 */
const kept = new Map();

/** What reaches a view is kept until it is told otherwise; what is `undefined` doesn't reach it. */
export function keep(tag, props) {
  const view = kept.get(tag) ?? { state: {}, live: 'none' };
  kept.set(tag, view);
  for (const [prop, value] of Object.entries(props ?? {}))
    if (value !== undefined) SETTERS[prop]?.(view, value);
}

const SETTERS = {
  accessibilityLabel: (view, label) => nameAgain(Object.assign(view, { label })),
  accessibilityHint: (view, hint) => (view.hint = hint),
  accessibilityRole: (view, role) => (view.role = role),
  role: (view, role) => (view.webRole = role),
  accessibilityLiveRegion: (view, live) => (view.live = live ?? 'none'),
  importantForAccessibility: (view, important) => (view.important = important),
  accessible: (view, isStop) => (view.isStop = isStop),
  focusable: (view, isPressed) => (view.isPressed = isPressed),
  accessibilityValue(view, value) {
    view.value = value;
    if (value === null) view.name = undefined;
    else if (value.text !== undefined) nameAgain(view);
  },
  accessibilityState(view, state) {
    if (state === null) return;
    view.state = JSON.parse(JSON.stringify(state));
    const { busy, expanded, checked } = view.state;
    if (busy !== undefined || expanded !== undefined || checked === 'mixed') nameAgain(view);
  },
};

/** Where nothing is left to say, the old name stays. */
function nameAgain(view) {
  const { label, state, value } = view;
  const mixed = state.checked === 'mixed' && 'mixed';
  const parts = [label, mixed, state.busy && 'busy', value?.text].filter(Boolean);
  if (parts.length > 0) view.name = parts.join(', ');
}

const isText = ({ viewName }) => /^RCT(Raw|Virtual)?Text$|^RCTParagraph$/.test(viewName);
const isField = ({ viewName }) => viewName.includes('TextInput');
const isSwitch = ({ viewName }) => viewName.includes('Switch');
const isScrolled = ({ viewName }) => viewName.endsWith('ScrollView');
const textOf = ({ viewName, props, children }) =>
  viewName === 'RCTRawText' ? (props.text ?? '') : children.map(textOf).join('');

const isHidden = ({ tag, props }) =>
  props.display === 'none' ||
  props.opacity === 0 ||
  kept.get(tag).important === 'no-hide-descendants';
const nameOf = ({ tag }) => (kept.get(tag).important === 'no' ? undefined : kept.get(tag).name);

function isStop(node) {
  const view = kept.get(node.tag);
  return isField(node) || isSwitch(node) || view.isStop || view.isPressed;
}

/** Of several screens on top of each other, the one in front. */
function childrenOf({ viewName, children }) {
  if (viewName === 'RNSScreenStack')
    return children.filter((child) => /^RNS(Modal)?Screen$/.test(child.viewName)).slice(-1);
  if (/^RNSScreen(Navigation)?Container$/.test(viewName))
    return children.filter(({ props }) => props.activityState !== 0);
  return children;
}
const allIn = (node) => [node, ...childrenOf(node).flatMap(allIn)];

/** The texts that a stop without a name is read by. */
function textsIn(node) {
  if (isHidden(node)) return [];
  const text = nameOf(node) ?? (isText(node) && textOf(node));
  if (text) return [text];
  return childrenOf(node)
    .filter((child) => !isStop(child))
    .flatMap(textsIn);
}

function wordsOf(node, live) {
  const { state, hint, role, webRole } = kept.get(node.tag);
  const isOn = state.checked ?? (isSwitch(node) ? node.props.value : undefined);
  const spokenRole = [role, webRole].find((one) => one && !['none', 'text'].includes(one));
  const kind = (isField(node) && 'edit box') || (isSwitch(node) && 'switch') || spokenRole;
  const name = nameOf(node) ?? (isField(node) ? node.props.placeholder : textsIn(node).join(', '));
  return [
    state.selected && 'selected,',
    isOn !== undefined && (isOn ? 'on,' : 'off,'),
    isField(node) && node.props.text && `"${node.props.text}",`,
    name || '(no name)',
    kind && `[${kind}]`,
    state.expanded !== undefined && (state.expanded ? '(expanded)' : '(collapsed)'),
    state.disabled && '(disabled)',
    hint && `— ${hint}`,
    live !== 'none' && `{live ${live}}`,
  ]
    .filter(Boolean)
    .join(' ')
    .replaceAll('\n', ' / ');
}

const MAKES_A_BOX =
  /^(collapsable|pointerEvents|nativeID|testID|accessible|focusable|opacity|transform|zIndex|overflow|elevation|boxShadow|backgroundColor|border.*Width|importantForAccessibility|on(?!Layout$)[A-Z].*)$/;
/** Of a box that only lays out (see ViewShadowNode.cpp) Android keeps what is in it: its own wish to be read out is lost. */
const isLeftOut = ({ viewName, props }) =>
  viewName === 'RCTView' &&
  !Object.entries(props).some(([prop, value]) => MAKES_A_BOX.test(prop) && value != null);

/** The stops at a view and in it; `around` is what it stands in. */
function stopsAt(node, around) {
  if (isHidden(node)) return [];
  const own = isLeftOut(node) ? 'none' : kept.get(node.tag).live;
  const live = own === 'none' ? around.live : own;
  const inside = (changes) =>
    isText(node)
      ? []
      : childrenOf(node).flatMap((child) => stopsAt(child, { ...around, live, ...changes }));

  if (isStop(node)) {
    const isRead = isField(node) || isSwitch(node) || textsIn(node).length > 0;
    const isNameless =
      !isRead && kept.get(node.tag).isPressed && !allIn(node).slice(1).some(isStop);
    const words = (around.isBelowStop ? '↳ ' : '') + wordsOf(node, live);
    const stop = isRead || isNameless ? [{ node, words }] : [];
    const isBelowStop = around.isBelowStop || stop.length > 0;
    return [...stop, ...inside({ isInStop: true, isBelowStop, isInScrolled: false, lost: '' })];
  }
  const name = nameOf(node) ?? (isText(node) && textOf(node).trim());
  if (around.isInStop || !name)
    return inside({ isInScrolled: isScrolled(node) || (around.isInScrolled && own === 'none') });
  const lost = around.isInScrolled ? `~lost in "${name}"~ ` : around.lost;
  return [
    { node, words: around.lost + wordsOf(node, live) },
    ...inside({ isInScrolled: isScrolled(node), lost }),
  ];
}

/** Where one can stop on the screen, or in the window in front of it. */
export function stopsOn(roots) {
  const windows = roots
    .flatMap(allIn)
    .filter(({ viewName, props }) => viewName === 'RCTModalHostView' && props.visible !== false);
  const inFront = windows.length > 0 ? windows.slice(-1) : roots;
  return inFront.flatMap((node) => stopsAt(node, { live: 'none', lost: '' }));
}

/** What the phone tells the app when a stop is pressed, or typed into. */
export function eventOf({ node }, text) {
  if (text !== undefined) return ['topChange', { text, eventCount: 100, target: node.tag }];
  if (isSwitch(node)) return ['topChange', { value: !node.props.value, target: node.tag }];
  return ['topClick', {}];
}
