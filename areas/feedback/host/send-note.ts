/** One typed note on its way to the service. */
import { Keyboard, type View } from 'react-native';
import type { RefObject } from 'react';

import { noScreenshotCopy } from '@/areas/feedback/host/host-words';
import { captureScreen, viewportNow } from '@/areas/feedback/host/screen-moment';
import type { VoiceScreenshot } from '@/areas/feedback/recording/voice-screenshot';
import { NOTE_MAX_PICTURES } from '@/areas/feedback/sheets/note-pictures';
import type { TypedNote } from '@/areas/feedback/sheets/TypeNoteSheet';
import {
  submitVoiceFeedbackNote,
  uploadVoiceScreenshot,
} from '@/services/feedback/voice-feedback.service';
import type {
  VoiceFeedbackNote,
  VoiceReviewer,
  VoiceScreen,
  VoiceScreenshotMime,
} from '@/services/feedback/voice-feedback.types';
import { sendUnderId } from '@/services/http/send-once';
import { sha256Hex } from '@/utils/sha256-hex';
import { uuidV4 } from '@/utils/uuid-v4';

type NoteOptions = {
  screen: VoiceScreen;
  reviewer: VoiceReviewer;
  appVersion: string;
  contentView: RefObject<View | null>;
  /** Asked after every wait. */
  isWanted: () => boolean;
};

/** The numbers under which the service expects the pictures of a note. */
const SCREEN_PICTURE = 1;
const FIRST_PICTURE = 10;

const KEYBOARD_CLOSES_MS = 1000;

type Upload = { seq: number; bytes: Uint8Array; mime: VoiceScreenshotMime; sha256: string };

/** Why a note wasn't sent, in words for its writer. */
export class NoteProblem extends Error {}

/** Sends a note as often as its writer tries. The same note again is the same one for the service. */
export class NoteSender {
  /** By what a note says. The size of the window is kept too: it may differ at the next try. */
  private readonly ids = new Map<string, Pick<VoiceFeedbackNote, 'clientNoteId' | 'viewport'>>();
  private screenshot: VoiceScreenshot | null = null;

  async send(note: TypedNote, options: NoteOptions): Promise<void> {
    const { isWanted, screen, reviewer, appVersion, contentView } = options;
    const pictures = note.pictures.slice(0, NOTE_MAX_PICTURES);
    // A second picture of the same screen has other bytes, and would make the next try another note.
    if (note.attachScreenshot)
      this.screenshot ??= await captureBehindNote(screen.route, contentView);
    const screenshot = note.attachScreenshot ? this.screenshot : null;
    const uploads: Upload[] = [];
    if (screenshot) uploads.push(await uploadOf(SCREEN_PICTURE, screenshot));
    for (const [place, picture] of pictures.entries())
      uploads.push(await uploadOf(FIRST_PICTURE + place, picture));
    if (!isWanted()) return;

    const body = {
      ...screen,
      ...reviewer,
      text: note.text.trim(),
      appVersion,
      screenshot: screenshot
        ? { w: screenshot.width, h: screenshot.height, cropTopPx: screenshot.cropTopPx }
        : undefined,
      attachments: pictures.map(({ width, height }) => ({ w: width, h: height })),
    };
    const identified = this.withId(body, uploads);
    const { recordingId } = await sendUnderId(() => submitVoiceFeedbackNote(identified));
    for (const { seq, ...picture } of uploads) {
      if (!isWanted()) return;
      await uploadVoiceScreenshot(recordingId, seq, picture);
    }
  }

  private withId(
    body: Omit<VoiceFeedbackNote, 'clientNoteId' | 'viewport'>,
    uploads: Upload[],
  ): VoiceFeedbackNote {
    const content = JSON.stringify([body, uploads.map(({ seq, sha256 }) => [seq, sha256])]);
    const id = this.ids.get(content) ?? { clientNoteId: uuidV4(), viewport: viewportNow() };
    this.ids.set(content, id);
    return { ...body, ...id };
  }
}

const uploadOf = async (
  seq: number,
  { bytes, mime }: { bytes: Uint8Array; mime: VoiceScreenshotMime },
): Promise<Upload> => ({ seq, bytes, mime, sha256: await sha256Hex(bytes) });

async function captureBehindNote(
  route: string,
  contentView: RefObject<View | null>,
): Promise<VoiceScreenshot> {
  await closeKeyboard();
  const result = await captureScreen({ route, contentView, keyboardOpen: false });
  if (!result.ok) throw new NoteProblem(noScreenshotCopy(result.reason));
  return result;
}

/** It belongs to the note, but the screen behind has made room for it. */
async function closeKeyboard(): Promise<void> {
  if (!Keyboard.isVisible()) return;
  await new Promise<void>((resolve) => {
    const subscription = Keyboard.addListener('keyboardDidHide', finish);
    const timer = setTimeout(finish, KEYBOARD_CLOSES_MS);
    function finish(): void {
      subscription.remove();
      clearTimeout(timer);
      resolve();
    }
    Keyboard.dismiss();
  });
}
