/** For a sentence's words inside another. */
export const lowerFirst = (text: string): string => text.charAt(0).toLowerCase() + text.slice(1);
