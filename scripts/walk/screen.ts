/** What runs in the page: reading a screen as somebody sees it. */

interface Control {
  /** What it is, whatever numbers stand in it: one date stands for all, as one service does. */
  kind: string;
  label: string;
}

export interface Screen {
  path: string;
  text: string;
  /** Changes with anything that a person would notice. */
  state: string;
  isLoading: boolean;
  isMissing: boolean;
  hasTabs: boolean;
  /** How many screens were opened on top of others so far; one that takes another's place doesn't count. */
  pushes: number;
  controls: Control[];
}

const CONTROLS =
  '[role=button],[role=link],[role=tab],[role=radio],[role=checkbox],[role=switch],a,button';

/** Marks each control with its number, so that it can be pressed. */
function readScreen(selector: string): Screen {
  const isSeen = (element: Element) => {
    const { width, height } = element.getBoundingClientRect();
    const isShown = element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
    return isShown && width > 0 && height > 0 && !element.closest('[aria-hidden="true"],[inert]');
  };
  const seen = (what: string, inside: ParentNode = document) =>
    [...inside.querySelectorAll<HTMLElement>(what)].filter(isSeen);

  const front = seen('[role=dialog],[role=alertdialog]').at(-1) ?? document.body;
  const controls = seen(selector, front).filter(
    (element) =>
      !element.matches('[aria-disabled=true],[disabled]') &&
      // What is chosen already has nothing to answer.
      !element.matches('[role=radio][aria-checked=true],[aria-selected=true],[aria-pressed=true]'),
  );
  document.querySelectorAll('[data-walk]').forEach((old) => old.removeAttribute('data-walk'));
  controls.forEach((element, number) => element.setAttribute('data-walk', String(number)));

  const stateful = '[aria-checked],[aria-selected],[aria-expanded],[aria-disabled],[aria-busy]';
  const states = seen(stateful).map((element) =>
    ['checked', 'selected', 'expanded', 'disabled', 'busy']
      .map((name) => element.getAttribute(`aria-${name}`) ?? '-')
      .join(''),
  );
  const fields = [...document.querySelectorAll<HTMLInputElement>('input,textarea')];
  const text = document.body.innerText;
  const counted = window as unknown as { opened?: number; pushes?: number };
  return {
    path: location.pathname,
    text: text.replace(/\s+/g, ' ').trim(),
    state: [
      location.href,
      text,
      states.join(),
      fields.map(({ value }) => value).join(),
      document.querySelectorAll('*').length,
      fields.indexOf(document.activeElement as HTMLInputElement),
      seen('[role=dialog]').length,
      counted.opened,
    ].join('|'),
    isLoading: seen('[role=progressbar][aria-valuemax="1"],[aria-busy=true]').length > 0,
    isMissing: seen('[data-testid=not-found-screen]').length > 0,
    hasTabs: seen('[role=tablist]').length > 0,
    pushes: counted.pushes ?? 0,
    controls: controls.map((element) => {
      const words = (element.getAttribute('aria-label') ?? element.innerText).trim().slice(0, 80);
      const label = words.replace(/\s+/g, ' ') || (element.dataset.testid ?? '?');
      const role = element.getAttribute('role') ?? element.tagName.toLowerCase();
      const kind = label
        .replace(/[\da-f-]{36}|\d[\d,.:]*/g, '#')
        .replace(/^[^,]+, start a request.*/, '#, start a request');
      return { label, kind: `${role} ${kind}` };
    }),
  };
}

/** Counts what the page opens. Other sites aren't opened, only counted. */
export function countOpened(): void {
  const counted = Object.assign(window, { opened: 0, pushes: 0 });
  window.open = () => {
    counted.opened += 1;
    return window;
  };
  navigator.share = async () => void (counted.opened += 1);
  const pushState = history.pushState;
  history.pushState = function (...state) {
    counted.pushes += 1;
    pushState.apply(this, state);
  };
}

export const READ = `globalThis.__name = (value) => value; (${String(readScreen)})(${JSON.stringify(CONTROLS)})`;
