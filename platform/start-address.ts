/** A phone asks for the address itself: see `app/+native-intent`. */
export function startAt(_route: string): void {}
