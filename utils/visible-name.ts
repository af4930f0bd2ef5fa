/** Blanks, and what a keyboard or a paste can put into a field without anybody seeing it. */
const UNSEEN =
  /[\s\u00AD\u034F\u061C\u115F\u1160\u17B4\u17B5\u180B-\u180F\u200B-\u200F\u202A-\u202E\u2060-\u206F\u2800\u3164\uFE00-\uFE0F\uFEFF\uFFA0]/g;

/** A name without the blanks around it; empty where nothing of it can be seen. */
export const visibleName = (text: string | null | undefined): string =>
  text?.replace(UNSEEN, '') ? text.trim() : '';
