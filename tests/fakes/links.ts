let initialLink: () => Promise<string | null> = () => Promise.resolve(null);

afterEach(() => {
  initialLink = () => Promise.resolve(null);
});

export function getInitialLink(): Promise<string | null> {
  return initialLink();
}

export function setInitialLink(read: () => Promise<string | null>): void {
  initialLink = read;
}
