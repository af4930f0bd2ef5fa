import type { Conversation } from '@/services/chat/chat.types';

type About = Pick<Conversation, 'context'>;

const joined = (...parts: (string | null | undefined)[]): string =>
  parts.filter(Boolean).join(', ');

/** Where the job of a conversation is: "Poblacion, Makati". */
export const jobPlace = ({ context }: About): string => joined(context?.barangay, context?.city);

/** What the conversation is about: "Aircon cleaning, Poblacion, Makati". */
const jobLine = (about: About): string => joined(about.context?.serviceName, jobPlace(about));

export const isBooked = ({ stage }: Pick<Conversation, 'stage'>): boolean => stage === 'booking';

/** Stands under the title while nothing is booked yet: "Request: Aircon cleaning, Poblacion, Makati". */
export const requestSubtitle = (conversation: Conversation, request: string): string | null =>
  isBooked(conversation) ? null : [request, jobLine(conversation)].filter(Boolean).join(': ');
