export function functionsThatLoseValues(bundle: string): Promise<string[]>;
