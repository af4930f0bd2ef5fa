let isShown = true;

beforeEach(() => {
  isShown = true;
});

export function hideLaunchPicture(): void {
  isShown = false;
}

export const isLaunchPictureShown = () => isShown;
