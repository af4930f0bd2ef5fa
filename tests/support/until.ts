/** Waits for what a server or the network does; `waitFor` is for what is on the screen. */
export async function until(holds: () => boolean): Promise<void> {
  const end = Date.now() + 20_000;
  while (!holds()) {
    if (Date.now() > end) throw new Error(`Never happened: ${holds.toString()}`);
    await new Promise((resolve) => setTimeout(resolve, 1));
  }
}
