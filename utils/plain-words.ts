/** Lower-case words of plain letters and digits, for comparing what people type: "Lapu-Lapu" becomes "lapu lapu". */
export const plainWords = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
