const NO_BREAK_SPACE = '\u00A0';

/** A name whose words stay together where a text around it wraps. */
export const onOneLine = (name: string): string => name.replaceAll(' ', NO_BREAK_SPACE);
