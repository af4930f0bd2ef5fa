/** A customer's plan for bigger work. It books nobody and costs nothing: every amount in it is a planning figure. */
import {
  givenText,
  givenWord,
  id,
  lazy,
  list,
  number,
  record,
  text,
  type RecordOf,
} from '@/utils/record-fields';

export type ProjectStatus = 'planning' | 'active' | 'on_hold' | 'completed' | 'cancelled';
export type MilestoneStatus = 'pending' | 'in_progress' | 'completed';
export type ProjectDocumentType = 'blueprint' | 'permit' | 'contract' | 'photo' | 'other';

export const milestoneRecord = lazy(() =>
  record({
    id: id(),
    title: givenText(),
    description: text(),
    /** Centavos. */
    amount: number(),
    /** "YYYY-MM-DD" */
    targetDate: text(),
    status: givenWord<MilestoneStatus>(),
  }),
);
export type ProjectMilestone = RecordOf<typeof milestoneRecord>;

/** What was decided: for a door, that its material is solid oak. */
export const selectionRecord = lazy(() =>
  record({
    id: id(),
    category: givenText(),
    label: givenText(),
    value: givenText(),
    detail: text(),
  }),
);
export type ProjectSelection = RecordOf<typeof selectionRecord>;

/** A private planning image. */
export const documentRecord = lazy(() =>
  record({ id: id(), label: givenText(), docType: givenWord<ProjectDocumentType>() }),
);
export type ProjectDocument = RecordOf<typeof documentRecord>;

export const projectRecord = lazy(() =>
  record({
    id: id(),
    /** Who may change it. */
    customerId: text(),
    /** Only on old records. */
    providerId: text(),
    title: givenText(),
    description: text(),
    address: text(),
    city: text(),
    /** Centavos. */
    estimatedTotal: number(),
    status: givenWord<ProjectStatus>(),
    // The list of all projects comes without these.
    milestones: list(milestoneRecord()).transform((found) => found ?? []),
    selections: list(selectionRecord()).transform((found) => found ?? []),
    documents: list(documentRecord()).transform((found) => found ?? []),
  }),
);
export type Project = RecordOf<typeof projectRecord>;

// What people enter. Texts come trimmed; an empty one, or null, is nothing.

export type ProjectDetails = {
  title: string;
  description: string;
  address: string;
  city: string;
  estimatedTotal: number | null;
};

export type MilestoneDetails = {
  title: string;
  description: string;
  amount: number | null;
  targetDate: string | null;
};

export type SelectionDetails = {
  category: string;
  label: string;
  value: string;
  detail: string;
};

export type NewProjectDocument = {
  label: string;
  docType: ProjectDocumentType;
  /** The picked image on this device. */
  uri: string;
};
