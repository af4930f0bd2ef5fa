let timeToActMs = 0;
beforeEach(() => {
  timeToActMs = 0;
});

export const readTimeToAct = async (): Promise<number> => timeToActMs;

/** The phone's setting "Time to take action". */
export function setTimeToAct(ms: number): void {
  timeToActMs = ms;
}
