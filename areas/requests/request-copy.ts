/** The words of the job request form, signed in or not. */
import { requestExample } from '@/areas/requests/request-examples';
import {
  HOME_HELP_CUE,
  HOME_NOT_OPEN_LIST_CLOSED,
  PAY_AFTER_QUOTE,
  shownFirstName,
} from '@/constants/home-copy';
import { counted } from '@/utils/duration-format';

export const REQUEST_INVITE = 'Tell us about the job so Service Providers can quote.';
export const REQUEST_BACK_LABEL = 'Go back';
export const REQUEST_TAG_NEEDED = 'Needed';
export const REQUEST_TAG_OPTIONAL = 'Optional';
export const REQUEST_TAG_DONE = 'Done';
export const REQUEST_GROUP_NOTE = 'One is enough: words, a photo, a video or a voice note.';

export const REQUEST_DESCRIBE_TITLE = 'Describe the job';
export const REQUEST_DESCRIBE_HELPER = 'What you need, which part, and how big.';
const REQUEST_DESCRIBE_PLACEHOLDER = 'What do you need done?';
export const REQUEST_CONTENT_ERROR =
  'Please write a few more words, or add a photo, video or voice note.';
export const REQUEST_CONTENT_ERROR_WITH_QUESTIONS =
  'Please answer a question, or add words, a photo, video or voice note.';

export const REQUEST_PHOTOS_TITLE = 'Photos';
export const REQUEST_PHOTOS_HELPER = 'Photos help Service Providers see the job.';
export const REQUEST_VIDEO_TITLE = 'Video';
export const REQUEST_VIDEO_HELPER = 'Show the noise, the leak or the whole room.';
export const REQUEST_VOICE_TITLE = 'Voice note';
export const REQUEST_VOICE_HELPER = 'Easier to talk? Say it in your own words.';
export const REQUEST_MEDIA_PRIVACY = 'Only our team and Service Providers who can quote see these.';

export const REQUEST_QUESTIONS_TITLE = 'A few quick questions';
export const REQUEST_QUESTIONS_LOAD_ERROR = "Couldn't load the questions";
export const REQUEST_QUESTIONS_LOAD_FIX = 'Please try again before you send.';
export const REQUEST_QUESTIONS_ERROR = 'Please answer the questions marked Needed.';

export const REQUEST_WHEN_TITLE = 'When';
export const REQUEST_WHEN_HELPER = 'Your preferred day and time.';
export const REQUEST_WHEN_ERROR = 'Please pick a day and time.';
export const REQUEST_TIME_PASSED = 'That time has passed. Please pick another.';
export const REQUEST_ANOTHER_DAY = 'Please pick another day.';

export const REQUEST_BUDGET_TITLE = 'Your budget';
export const REQUEST_BUDGET_HELPER = 'Service Providers see your budget.';
export const REQUEST_BUDGET_UNSURE = 'Not sure. Let Service Providers suggest a price.';
export const REQUEST_BUDGET_ZERO = 'Please enter an amount above ₱0.';
export const REQUEST_BUDGET_ORDER = "The highest amount can't be less than the lowest.";

export const REQUEST_WHERE_TITLE = 'Where';
export const REQUEST_WHERE_HELPER = 'Only the Service Provider you book sees your full address.';
export const REQUEST_ADD_ADDRESS = 'Add address';
export const REQUEST_CHANGE_JOB_ADDRESS = 'Change job address';
export const REQUEST_PIN_ERROR = 'Please set the map pin and barangay. Tap the address.';
export const REQUEST_ADDRESS_ERROR = 'Please add the address.';

export const REQUEST_SEND = 'Send request';
export const REQUEST_REASSURANCE = `Free to ask. ${PAY_AFTER_QUOTE}`;
export const REQUEST_FIX_RED = 'Please check the parts marked in red.';
export const REQUEST_STILL_ADDING = 'Still adding your photos and videos. Please wait.';
export const REQUEST_STILL_RECORDING =
  'Your voice note is still recording. Please stop the recording first.';
export const REQUEST_SEND_FAILED = "Couldn't send your request. Please try again.";
export const REQUEST_FOR_CUSTOMERS =
  "Your request wasn't sent. This account is for Service Providers. Sign in as a customer to send it.";
export const REQUEST_PROFILES_FAILED =
  "We couldn't load your profiles, so your request hasn't been sent yet.";
export const REQUEST_SENDING = 'Sending your request';
export const REQUEST_CHANGES_MISSING =
  'Your last changes may be missing. Tap Change request to add them.';
export const REQUEST_ALREADY_SENT = 'Your request had already been sent.';
export const REQUEST_REATTACH = 'Reattach any photos or recordings you want to send.';
export const REQUEST_FILES_MISSING =
  'Your photos and recordings were not sent. Tap Change request to add them.';

export const REQUEST_SERVICE_CLOSED = 'This service is not taking requests right now.';
export const REQUEST_SERVICE_CLOSED_HERE = 'This service is not offered in your area yet.';
export const serviceNotHereLine = (service: string, hasWaitingList: boolean): string =>
  `${service || 'This service'} isn't open at this address yet. ${
    hasWaitingList
      ? "Join the waiting list and we'll tell you when it opens there."
      : HOME_NOT_OPEN_LIST_CLOSED
  }`;
export const REQUEST_UNAVAILABLE_AT_ADDRESS =
  'This service is unavailable at this address. Choose another address.';
export const REQUEST_PICK_ANOTHER = 'Pick another service';
export const REQUEST_HELP_CUE = HOME_HELP_CUE;

export const REQUEST_DRAFT_KEPT =
  "We couldn't check if your request was sent, so we kept your draft.";

export const REQUEST_NO_SERVICE_TITLE = 'Pick a service first';
export const REQUEST_NO_SERVICE_LINE = 'Then tell us about the job.';
export const REQUEST_NO_SERVICE_ACTION = 'See all services';

export type RequestMediaKind = 'photo' | 'video' | 'voice';

const MEDIA_NOUNS: Record<RequestMediaKind, string> = {
  photo: 'photo',
  video: 'video',
  voice: 'voice note',
};

export const requestDescribePlaceholder = (slug?: string | null): string =>
  requestExample(slug) ?? REQUEST_DESCRIBE_PLACEHOLDER;

/** "2 photos" */
export function failedMediaNoun(kinds: readonly RequestMediaKind[]): string {
  const [first] = kinds;
  if (!first || kinds.some((kind) => kind !== first))
    return `${kinds.length} of your photos, videos or voice notes`;
  return counted(kinds.length, MEDIA_NOUNS[first]);
}

export function failedMediaLine(kinds: readonly RequestMediaKind[]): string {
  const them = kinds.length === 1 ? 'it' : 'them';
  return `${failedMediaNoun(kinds)} didn't go through. Try again, remove ${them}, or send without ${them}.`;
}

export const sendWithoutLabel = (count: number): string =>
  count === 1 ? 'Send without it' : 'Send without them';

export const requestDaysAheadError = (days: number): string =>
  `Please pick a day up to ${counted(days, 'day')} ahead.`;

export function requestSentToast(firstName?: string | null): string {
  const name = shownFirstName(firstName);
  return name ? `Request sent. Thank you, ${name}.` : 'Request sent. Thank you.';
}

/** What a screen reader says for the title of a part of the form: "When, needed". */
export const sectionSpoken = (title: string, tag: string): string =>
  `${title}, ${tag.toLowerCase()}`;

/** Keeps the last word of a line from standing alone. */
export const keepLastWordsTogether = (text: string): string => text.replace(/ (\S+)$/, '\u00A0$1');
