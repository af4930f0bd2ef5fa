import type { LEGAL_DOCUMENT_VERSIONS } from '@/services/legal/legal-document-versions';

export type LegalBlock =
  | { kind: 'p'; text: string }
  | { kind: 'list'; items: readonly string[] }
  | { kind: 'steps'; items: readonly string[] }
  | { kind: 'table'; head: TableRow; rows: readonly TableRow[] };

export type TableRow = readonly [string, string];

/** The title begins with the section's number. */
export type LegalSection = { title: string; blocks: readonly LegalBlock[] };

export type LegalDocument = {
  /** The version that people agree to. */
  id: string;
  dateLabel: string;
  title: string;
  versionLine: string;
  /** The lines of "The short version"; a document may have none. */
  summary: readonly string[];
  summaryNote: string;
  sections: readonly LegalSection[];
};

export type DocumentVersions = Readonly<Record<keyof typeof LEGAL_DOCUMENT_VERSIONS, string>>;

const PENDING_ATTORNEY_REVIEW = 'Pending attorney review.';

const legalVersionLine = (id: string, dateLabel: string): string =>
  `Version ${id}, ${dateLabel}. ${PENDING_ATTORNEY_REVIEW}`;

type Contents = Pick<LegalDocument, 'id' | 'dateLabel' | 'title'> & {
  summary?: readonly string[];
  summaryNote?: string;
  /** In their order; they are numbered here. */
  sections: readonly (readonly [title: string, ...blocks: LegalBlock[]])[];
};

export const legalDocument = ({
  id,
  dateLabel,
  title,
  summary = [],
  summaryNote = '',
  sections,
}: Contents): LegalDocument => ({
  id,
  dateLabel,
  title,
  versionLine: legalVersionLine(id, dateLabel),
  summary,
  summaryNote,
  sections: sections.map(([heading, ...blocks], index) => ({
    title: `${index + 1}. ${heading}`,
    blocks,
  })),
});

// The pieces of a section.

export const paragraph = (text: string): LegalBlock => ({ kind: 'p', text });
export const list = (...items: string[]): LegalBlock => ({ kind: 'list', items });
export const steps = (...items: string[]): LegalBlock => ({ kind: 'steps', items });
export const table = (head: TableRow, rows: readonly TableRow[]): LegalBlock => ({
  kind: 'table',
  head,
  rows,
});
