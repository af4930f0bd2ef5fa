import type { Page } from 'playwright-core';

type AxNode = {
  backendDOMNodeId?: number;
  ignored: boolean;
  role?: { value: string };
  name?: { value: string };
  properties?: { name: string; value: { value: unknown } }[];
};

const LEAST_TARGET = 44;
const MOVING_MS = 1000;
const CHOICES = new Set(['radio', 'checkbox', 'switch']);
/** What the keyboard reaches without being a control: scrolling parts and the edges of a dialog. */
const NOT_CONTROLS = new Set(['none', 'generic', 'dialog']);

/**
 * Reads the page as a screen reader does, and returns what would keep somebody from using it: controls without a name,
 * a role or a state, targets that a thumb misses, and texts that are hard to read.
 */
export async function auditAccessibility(page: Page): Promise<string[]> {
  let barriers = await findBarriers(page);
  // What is still fading, opening or closing is judged when it stands still.
  for (let tries = 0; tries < 3 && barriers.length > 0; tries += 1) {
    await page.waitForTimeout(MOVING_MS);
    barriers = await findBarriers(page);
  }
  return barriers;
}

async function findBarriers(page: Page): Promise<string[]> {
  const session = await page.context().newCDPSession(page);
  try {
    const { nodes } = (await session.send('Accessibility.getFullAXTree')) as { nodes: AxNode[] };
    const findings: string[] = [];
    for (const node of nodes) {
      const role = node.role?.value ?? '';
      const property = (name: string) =>
        node.properties?.find((each) => each.name === name)?.value.value;
      if (node.ignored || !property('focusable') || role === 'RootWebArea') continue;
      const { object } = await session.send('DOM.resolveNode', {
        backendNodeId: node.backendDOMNodeId,
      });
      const { result } = await session.send('Runtime.callFunctionOn', {
        objectId: object.objectId,
        functionDeclaration: String(describeControl),
        returnByValue: true,
      });
      const control = result.value as ReturnType<typeof describeControl>;
      if (NOT_CONTROLS.has(role)) {
        if (control.isPressed) findings.push(`no role: ${control.words}`);
        continue;
      }
      const name = node.name?.value.trim() ?? '';
      const words = `${role} "${name}"`;
      if (!name) findings.push(`no name: ${role} ${control.words}`);
      if (CHOICES.has(role) && property('checked') === undefined)
        findings.push(`no state: ${words}`);
      if (!control.isInSentence && Math.min(control.width, control.height) < LEAST_TARGET - 0.5)
        findings.push(`small target: ${words}, ${control.width} by ${control.height}`);
    }
    // The loader of these tests wraps every named function, also those that run in the page.
    await page.evaluate('globalThis.__name = (value) => value');
    const faint = await page.evaluate(findFaintTexts);
    return [...findings, ...faint.map((text) => `low contrast: ${text}`)];
  } finally {
    await session.detach();
  }
}

/** Runs in the page, on one element. */
function describeControl(this: HTMLElement) {
  // What stands around a switch presses it too.
  const around = this.parentElement?.parentElement?.parentElement;
  const target = this.matches('[role="switch"]') ? around : this;
  const { width, height } = (target ?? this).getBoundingClientRect();
  const { display, cursor } = getComputedStyle(this);
  return {
    width: Math.round(width),
    height: Math.round(height),
    /** A link within a text can't be larger than its line. */
    isInSentence:
      display.startsWith('inline') && this.parentElement?.getAttribute('dir') === 'auto',
    isPressed: cursor === 'pointer',
    words: this.outerHTML.slice(0, 120),
  };
}

/** Runs in the page: texts below 4.5 to 1, or 3 to 1 for large ones. Those on a picture can't be judged. */
function findFaintTexts(): string[] {
  type Colour = [number, number, number, number];
  const read = (text: string): Colour => {
    const [red = 0, green = 0, blue = 0, alpha = 1] = (text.match(/[\d.]+/g) ?? []).map(Number);
    return [red, green, blue, alpha];
  };
  const lay = (top: Colour, under: Colour): Colour => {
    const mix = (index: 0 | 1 | 2) => top[index] * top[3] + under[index] * (1 - top[3]);
    return [mix(0), mix(1), mix(2), 1];
  };
  const light = (colour: Colour) => {
    const [red = 0, green = 0, blue = 0] = colour.map((value) => {
      const part = value / 255;
      return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
    });
    return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
  };

  const found: string[] = [];
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (walker.nextNode()) {
    const element = walker.currentNode.parentElement;
    const text = walker.currentNode.textContent?.trim();
    if (!element || !text || element.matches('script, style, noscript')) continue;
    if (element.closest('[aria-hidden="true"], [aria-disabled="true"], [disabled]')) continue;
    if (!element.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue;

    const layers: Colour[] = [];
    let opacity = 1;
    let isOnPicture = false;
    for (let each: Element | null = element; each; each = each.parentElement) {
      const style = getComputedStyle(each);
      opacity *= Number(style.opacity);
      isOnPicture ||= style.backgroundImage !== 'none';
      const fill = read(style.backgroundColor);
      if (layers.at(-1)?.[3] !== 1) layers.push(fill);
    }
    if (isOnPicture) continue;
    const ground = layers.reduceRight((under, layer) => lay(layer, under), [
      255, 255, 255, 1,
    ] as Colour);
    const { color, fontSize, fontWeight, fontFamily } = getComputedStyle(element);
    const ink = read(color);
    const seen = lay([ink[0], ink[1], ink[2], ink[3] * opacity], ground);
    const [lighter = 0, darker = 0] = [light(seen), light(ground)].sort((one, two) => two - one);
    const size = parseFloat(fontSize);
    const isBold = Number(fontWeight) >= 700 || /Bold/.test(fontFamily);
    const least = size >= 24 || (size >= 18.66 && isBold) ? 3 : 4.5;
    const contrast = (lighter + 0.05) / (darker + 0.05);
    if (contrast < least) found.push(`"${text.slice(0, 60)}", ${contrast.toFixed(1)} to 1`);
  }
  return [...new Set(found)];
}
