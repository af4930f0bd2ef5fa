let ahead = 0;

/** Time goes by in which somebody reads a price or a time that has just changed on the screen. */
export function readChange(): void {
  ahead += 1000;
  jest.spyOn(performance, 'now').mockImplementation(() => Date.now() + ahead);
}
