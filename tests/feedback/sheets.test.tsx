import { act, fireEvent, screen } from '@testing-library/react-native';
import { Modal } from 'react-native';

import {
  defaultVoiceConsentLines,
  voiceConsentDetails,
  voiceConsentLine,
} from '@/areas/feedback/sheets/consent-copy';
import { uploadProgressText } from '@/areas/feedback/sheets/upload-progress-text';
import { VoiceFeedbackSavedSheet } from '@/areas/feedback/sheets/VoiceFeedbackSavedSheet';
import {
  VoiceFeedbackSheet,
  type VoiceFeedbackSheetProps,
} from '@/areas/feedback/sheets/VoiceFeedbackSheet';
import {
  voiceUploadProgress,
  type VoiceUploadProgress,
} from '@/services/feedback/voice-upload-progress';
import { renderApp } from '@/tests/support/render';

const pressBack = () => act(() => screen.UNSAFE_getByType(Modal).props.onRequestClose());
const touchAbove = () => {
  const above = screen.getByTestId('feedback-sheet-above', { includeHiddenElements: true });
  if (above.props.onStartShouldSetResponder()) fireEvent(above, 'responderRelease');
};
const buttons = () =>
  screen.getAllByRole('button', { disabled: false }).map(({ props }) => props.accessibilityLabel);

describe('the notice', () => {
  it.each([
    [0, '1 day'],
    [0.4, '1 day'],
    [1.5, '2 days'],
    [30, '30 days'],
  ])('promises the same everywhere when recordings are kept for %p days', (days, kept) => {
    const promises = [
      voiceConsentLine(days),
      ...defaultVoiceConsentLines(days).flatMap(({ title, body }) => [title, body]),
      ...voiceConsentDetails(days),
    ].flatMap((text) => text.match(/\d+ days?/g) ?? []);
    expect(promises).toEqual([kept, kept, kept, kept]);
  });
});

describe('VoiceFeedbackSheet', () => {
  const calls = {
    onRecord: jest.fn(),
    onWrite: jest.fn(),
    onAgree: jest.fn(),
    onClose: jest.fn(),
    onSelectLanguage: jest.fn(),
    onTypeNote: jest.fn(),
    onMyRecordings: jest.fn(),
    onChangeReviewerDetails: jest.fn(),
  };
  beforeEach(() => jest.clearAllMocks());
  const sheet = (props: Partial<VoiceFeedbackSheetProps>) => (
    <VoiceFeedbackSheet
      busy={false}
      message={null}
      retentionDays={30}
      spokenLanguage={null}
      step="choose"
      visible
      {...calls}
      {...props}
    />
  );

  it('can only be left by the back button while something starts', () => {
    renderApp(sheet({ busy: true }));
    expect(screen.queryAllByRole('button', { disabled: false })).toEqual([]);
    touchAbove();
    expect(calls.onClose).not.toHaveBeenCalled();
    pressBack();
    expect(calls.onClose).toHaveBeenCalledTimes(1);
  });

  it('leaves out what an older service does not know', () => {
    renderApp(
      sheet({
        onSelectLanguage: undefined,
        onTypeNote: undefined,
        onMyRecordings: undefined,
        onChangeReviewerDetails: undefined,
        writtenFeedbackOpen: false,
      }),
    );
    expect(buttons()).toEqual(['Record voice feedback', 'Close']);
  });

  it('keeps the details open while it is closed, and hands over all of them', () => {
    const details = { reviewerDetails: { reviewerName: 'Ana', reviewerPhone: '0917' } };
    const { rerender } = renderApp(sheet(details));
    fireEvent.press(screen.getByText('Your details (optional)'));
    rerender(sheet({ ...details, visible: false }));
    rerender(sheet(details));
    fireEvent.changeText(screen.getByLabelText('Phone number (optional)'), '0918');
    expect(calls.onChangeReviewerDetails).toHaveBeenCalledWith({
      reviewerName: 'Ana',
      reviewerPhone: '0918',
    });
  });

  it('asks for the consent to a note without a word about the microphone', () => {
    const blocked = { microphoneHelp: 'settings', onOpenSettings: () => {} } as const;
    const { rerender } = renderApp(sheet({ step: 'consent', consentLines: [], ...blocked }));
    expect(screen.getByTestId('voice-consent-lines').children).toHaveLength(5);
    expect(buttons()).toContain('Open settings');
    fireEvent.press(screen.getByText('Agree and start'));
    rerender(sheet({ step: 'consent', consentMode: 'note', ...blocked }));
    expect(buttons()).toEqual(['Details', 'Agree and continue', 'Not now']);
    fireEvent.press(screen.getByText('Agree and continue'));
    expect(calls.onAgree).toHaveBeenCalledTimes(2);
  });
});

const UNKNOWN = voiceUploadProgress(undefined, { storage: 'durable', waitingForNetwork: false });
const SENT: Partial<VoiceUploadProgress> = { outcome: 'acknowledged' };
const SENDING: Partial<VoiceUploadProgress> = { outcome: 'pending', pending: true, itemsTotal: 3 };
const LAST_WORDS =
  'Refused or lost items will not be retried. You can make a new recording or delete this one.';

it.each<[Partial<VoiceUploadProgress>, string]>([
  [{}, 'Upload not confirmed. This device has no complete delivery receipt.'],
  [SENT, 'Uploaded.'],
  [{ ...SENDING, itemsDone: 1 }, 'Sending 2 of 3…'],
  [{ ...SENDING, itemsDone: 3 }, 'Sending…'],
  [
    { ...SENDING, itemsDone: 1, waitingForNetwork: true },
    'Waiting for internet. It will send by itself when Wi-Fi or data is back.',
  ],
  [
    { ...SENT, storage: 'failed' },
    'Upload status could not be saved on this device. Keep the app open; delivery is not confirmed.',
  ],
  [{ outcome: 'deleted', storage: 'failed' }, 'Recording deleted.'],
  [
    {
      outcome: 'incomplete',
      pending: true,
      partsRefused: 1,
      partsLost: 2,
      missingPartNumbers: [3, 4, 6],
    },
    `Upload incomplete: 1 audio part was refused; 2 audio parts are missing or expired. Missing audio part numbers: 3, 4, 6. Other items are still uploading. ${LAST_WORDS}`,
  ],
  [
    {
      outcome: 'incomplete',
      screenshotsRefused: 2,
      screenshotsLost: 1,
      eventsMissing: 4,
      interactionsMissing: 1,
      finishMissing: true,
    },
    `Upload incomplete: 2 screenshots were refused; 1 screenshot is missing or expired; some screen events were not delivered; some interaction events were not delivered; completion was not confirmed. ${LAST_WORDS}`,
  ],
  [
    { outcome: 'incomplete' },
    `Upload incomplete: some recorded audio was not confirmed. ${LAST_WORDS}`,
  ],
])('tells how far a recording has come: %#', (progress, text) => {
  expect(uploadProgressText({ ...UNKNOWN, ...progress })).toBe(text);
});

describe('VoiceFeedbackSavedSheet', () => {
  const onDone = jest.fn();
  const saved = (props: Partial<Parameters<typeof VoiceFeedbackSavedSheet>[0]>) => (
    <VoiceFeedbackSavedSheet
      deleting={false}
      error={null}
      notice={null}
      onAskDelete={() => {}}
      onConfirmDelete={() => {}}
      onContinue={() => {}}
      onDone={onDone}
      onKeep={() => {}}
      progress={{ ...UNKNOWN, ...SENDING }}
      step="saved"
      visible
      {...props}
    />
  );
  const heading = () => screen.getByRole('header').props.children;

  it('says "sent" only of what the service has whole and the phone knows for sure', () => {
    const notice = 'Recording stopped at 15 minutes and saved.';
    const { rerender } = renderApp(saved({ notice, canContinue: true }));
    expect([heading(), buttons()[0]]).toEqual([notice, 'Start Part 2']);
    rerender(saved({ notice, progress: { ...UNKNOWN, ...SENT } }));
    expect(heading()).toBe('Sent to Dalvenora');
    screen.getByText(notice);
    rerender(saved({ notice, progress: { ...UNKNOWN, ...SENT, storage: 'failed' } }));
    expect(heading()).toBe('Recording not safely saved.');
  });

  it('stays until the deletion has ended', () => {
    const { rerender } = renderApp(saved({ step: 'confirm', deleting: true }));
    pressBack();
    touchAbove();
    expect(onDone).not.toHaveBeenCalled();
    expect(screen.queryAllByRole('button', { disabled: false })).toEqual([]);
    rerender(saved({ step: 'deleted' }));
    pressBack();
    expect(onDone).toHaveBeenCalledTimes(1);
  });
});
