/** Browsers have no such setting. */
export const readTimeToAct = async (): Promise<number> => 0;
