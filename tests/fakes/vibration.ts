const patterns: (readonly number[])[] = [];

afterEach(() => {
  patterns.length = 0;
});

export function vibrate(pattern: readonly number[]): void {
  patterns.push(pattern);
}

/** The patterns that this test made the phone vibrate by. */
export const vibrations: readonly (readonly number[])[] = patterns;
