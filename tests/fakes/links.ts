let initialLink: () => Promise<string | null> = () => Promise.resolve(null);

export const openPermissionSettings = jest.fn(async () => {});

afterEach(() => {
  openPermissionSettings.mockClear();
  initialLink = () => Promise.resolve(null);
});

export function getInitialLink(): Promise<string | null> {
  return initialLink();
}

export function setInitialLink(read: () => Promise<string | null>): void {
  initialLink = read;
}
