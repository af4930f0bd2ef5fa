import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import {
  budgetErrorOf,
  hasEnoughWords,
  isAnswered,
  sentAnswersOf,
  type RequestFields,
} from '@/areas/requests/request-form/fields';
import type { JobTypeQuestions } from '@/areas/requests/request-form/job-type';

/** In the order of the form. */
const SECTIONS = ['service', 'group', 'questions', 'when', 'budget', 'where'] as const;
export type FormSection = (typeof SECTIONS)[number];

type Filled = {
  categoryId: string | null;
  fields: RequestFields;
  /** Opening words that the customer didn't type. */
  starter?: string;
  jobType: JobTypeQuestions;
  uploads: Pick<JobMediaUploads, 'items' | 'hasFailed'>;
  /** Files that failed go up again with the send. */
  retriesFailed?: boolean;
  isSlotOffered: boolean;
  isPlaceDone: boolean;
};

/** Whether there is something to go by, and what keeps the request from being sent, the first thing to do first. */
export function checkRequest(form: Filled): { hasContent: boolean; problems: FormSection[] } {
  const { fields, uploads } = form;
  const { questions, isReady } = form.jobType;
  const hasContent =
    hasEnoughWords(fields.description, form.starter) ||
    uploads.items.some(({ status }) => status !== 'failed') ||
    Object.keys(sentAnswersOf(fields.intakeAnswers, questions)).length > 0;
  const areAnswered = questions.every(
    (question) => !question.isRequired || isAnswered(question, fields.intakeAnswers),
  );
  const done: Record<FormSection, boolean> = {
    service: form.categoryId !== null,
    group: uploads.hasFailed ? form.retriesFailed === true : hasContent,
    questions: isReady && areAnswered,
    when: form.isSlotOffered,
    budget: budgetErrorOf(fields) === null,
    where: form.isPlaceDone,
  };
  return { hasContent, problems: SECTIONS.filter((section) => !done[section]) };
}
