/** What runs in the page: reading a screen as somebody sees it. */

export interface Control {
  /** What it is, whatever numbers stand in it: one date stands for all. */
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
  controls: Control[];
}

const CONTROLS =
  '[role=button],[role=link],[role=tab],[role=radio],[role=checkbox],[role=switch],a,button';

/** Marks each control with its number, so that it can be pressed. */
export function readScreen(selector: string): Screen {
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
      (window as unknown as { opened?: number }).opened,
    ].join('|'),
    isLoading: seen('[role=progressbar][aria-valuemax="1"],[aria-busy=true]').length > 0,
    isMissing: seen('[data-testid=not-found-screen]').length > 0,
    hasTabs: seen('[role=tablist]').length > 0,
    controls: controls.map((element) => {
      const words = (element.getAttribute('aria-label') ?? element.innerText).trim().slice(0, 80);
      const label = words.replace(/\s+/g, ' ') || (element.dataset.testid ?? '?');
      const role = element.getAttribute('role') ?? element.tagName.toLowerCase();
      return { label, kind: `${role} ${label.replace(/[\da-f-]{36}|\d[\d,.:]*/g, '#')}` };
    }),
  };
}

/** Other sites aren't opened, only counted. */
export function countWindows(): void {
  let count = 0;
  window.open = () => {
    count += 1;
    return Object.assign(window, { opened: count });
  };
}

export const READ = `globalThis.__name = (value) => value; (${String(readScreen)})(${JSON.stringify(CONTROLS)})`;
