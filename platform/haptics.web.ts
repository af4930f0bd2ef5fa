export type HapticKind = 'light' | 'success' | 'warning' | 'error';

export async function playHaptic(_kind: HapticKind): Promise<void> {}
