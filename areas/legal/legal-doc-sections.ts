import type {
  LegalBlock,
  LegalDocument,
  LegalSection,
} from '@/areas/legal/documents/legal-document';

/** One piece of a document as screens show it. */
export type LegalTextSection = { title: string; content: string };

const SHORT_VERSION_TITLE = 'The short version';

const EMPTY_LINE = '\n\n';

/** A whole document as plain text under titles, with its summary first. */
export function legalDocSections({
  summary,
  summaryNote,
  sections,
}: LegalDocument): LegalTextSection[] {
  const written = sections.map((section) => ({
    title: section.title,
    content: sectionToText(section),
  }));
  if (summary.length === 0) return written;
  const content = [bulleted(summary), summaryNote].filter(Boolean).join(EMPTY_LINE);
  return [{ title: SHORT_VERSION_TITLE, content }, ...written];
}

const sectionToText = ({ blocks }: LegalSection): string =>
  blocks.map(blockToText).join(EMPTY_LINE);

function blockToText(block: LegalBlock): string {
  switch (block.kind) {
    case 'p':
      return block.text;
    case 'list':
      return bulleted(block.items);
    case 'steps':
      return block.items.map((item, index) => `${index + 1}. ${item}`).join('\n');
    case 'table':
      return bulleted(block.rows.map(([left, right]) => `${left}: ${right}`));
  }
}

const bulleted = (items: readonly string[]) => items.map((item) => `• ${item}`).join('\n');
