import { randomBytes, randomUUID } from 'node:crypto';

import { buildSettings } from '@/constants/build-settings';
import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { VoiceFeedbackUploader } from '@/services/feedback/voice-feedback-upload.service';
import {
  getVoiceFeedbackStatus,
  giveVoiceFeedbackConsent,
  listMyVoiceRecordings,
  startVoiceRecording,
  submitVoiceFeedbackNote,
  uploadVoiceScreenshot,
} from '@/services/feedback/voice-feedback.service';
import { initSecureStorage, storeTokens, storeUser } from '@/services/storage/secure-storage';
import { answerHttpWith, sendHttpTo } from '@/tests/fakes/http';
import { emptyKeyValueStores } from '@/tests/fakes/key-value-store';
import { localService } from '@/tests/local-service/client';
import { until } from '@/tests/support/until';
import { sha256Hex } from '@/utils/sha256-hex';

import {
  filesOnPhone,
  finishOf,
  recordedPart,
  screenEvent,
  screenshotEvent,
  takenScreenshot,
} from './recorded';

const service = localService();
const { customer, provider } = SEEDED_ACCOUNTS;

async function signIn(account: typeof customer | typeof provider) {
  const { accessToken, refreshToken } = await service.signIn(account);
  storeTokens(accessToken, refreshToken);
  storeUser(JSON.stringify({ id: account.id }));
}

const opened: VoiceFeedbackUploader[] = [];
function queueOf({ id }: { id: string }) {
  const queue = new VoiceFeedbackUploader({ accountId: id });
  opened.push(queue);
  return queue;
}
const heldBy = ({ id }: { id: string }, recordingId: string) =>
  service.world.feedback.get(id)?.recordings.find((recording) => recording.id === recordingId);

async function start(): Promise<string> {
  const { consentVersion } = await getVoiceFeedbackStatus();
  await giveVoiceFeedbackConsent(consentVersion);
  const { id } = await startVoiceRecording({
    clientRecordingId: randomUUID(),
    area: 'customer',
    consentVersion,
    appVersion: '1.0.0',
    reviewerName: '  ',
  });
  return id;
}

beforeEach(async () => {
  await initSecureStorage();
  sendHttpTo(service.url, buildSettings.apiUrl);
  await signIn(customer);
});
afterEach(() => {
  opened.splice(0).forEach((queue) => queue.dispose());
  answerHttpWith(null);
  emptyKeyValueStores();
});

it('brings a recording whole over a connection that breaks at every call, and through the end of the app', async () => {
  const id = await start();
  const path = `/api/v1/feedback/voice/recordings/${id}`;
  for (const [method, end, answer] of [
    ['PUT', 'parts/0', { cut: true }],
    ['PUT', 'parts/1', { lost: true }],
    ['POST', 'timeline', { lost: true }],
    ['POST', 'events', { cut: true }],
    ['PUT', 'screenshots/0', { lost: true }],
    ['POST', 'finish', { lost: true }],
  ] as const)
    await service.control('next', { method, path: `${path}/${end}`, answer });

  const sound = [randomBytes(200_000), randomBytes(90_000)];
  const first = queueOf(customer);
  first.track(id);
  sound.forEach((bytes, index) =>
    first.addPart(id, recordedPart(id, index, bytes.toString('base64'))),
  );
  first.addEvents(id, [screenEvent(0)]);
  first.addInteractionEvents(id, [screenshotEvent(0)]);
  first.addScreenshot(id, takenScreenshot(id, 0));
  await until(() => first.progress(id).waitingForNetwork);
  first.dispose();

  const second = queueOf(customer);
  await until(() => {
    second.kick();
    return !second.progress(id).pending;
  });

  expect(second.progress(id)).toMatchObject({
    // The last moments before the restart may be missing.
    outcome: 'unconfirmed',
    itemsDone: 3,
    finishMissing: false,
    storage: 'durable',
  });
  const held = heldBy(customer, id);
  expect([...(held?.parts.values() ?? [])].map(({ bytes }) => bytes.toString())).toEqual(
    sound.map((bytes) => bytes.toString('base64')),
  );
  expect(held?.screenshots.get(0)?.bytes.toString()).toBe('picture 0');
  await until(() => filesOnPhone().length === 0);
  expect((await listMyVoiceRecordings()).items[0]).toMatchObject({
    id,
    status: 'ready',
    durationMs: 60_000,
    partsReceived: 2,
    missingIntervals: [],
  });
});

it("never sends one account's recording as another's, and goes on when its own is back", async () => {
  const id = await start();
  const queue = queueOf(customer);
  queue.track(id);

  await signIn(provider);
  queue.addPart(id, recordedPart(id, 0));
  queue.setFinish(id, finishOf(1));
  queue.kick();
  const theirs = queueOf(provider);
  theirs.kick();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(queue.progress(id).outcome).toBe('pending');
  expect(theirs.progress(id)).toMatchObject({ outcome: 'unconfirmed', itemsTotal: 0 });
  queue.dispose();
  theirs.dispose();

  await signIn(customer);
  const again = queueOf(customer);
  again.kick();
  await until(() => again.progress(id).outcome === 'acknowledged');
  expect(heldBy(customer, id)?.parts.get(0)?.bytes.toString()).toBe('part 0');
});

it('sends a note once, however often it is tried, and its pictures', async () => {
  await start();
  const note = {
    clientNoteId: randomUUID(),
    area: 'customer' as const,
    route: '/home',
    text: ' The button is hidden. ',
    screenshot: { w: 10, h: 20, cropTopPx: 0 },
    attachments: Array.from({ length: 12 }, () => ({ w: 5, h: 5 })),
  };
  const notes = '/api/v1/feedback/voice/notes';
  await service.control('next', { method: 'POST', path: notes, answer: { lost: true } });
  await expect(submitVoiceFeedbackNote(note)).rejects.toThrow('Network request failed');
  const { recordingId } = await submitVoiceFeedbackNote(note);

  const bytes = new Uint8Array(randomBytes(100));
  const picture = { bytes, mime: 'image/jpeg' as const, sha256: await sha256Hex(bytes) };
  for (const seq of [1, 10, 19]) await uploadVoiceScreenshot(recordingId, seq, picture);
  await expect(uploadVoiceScreenshot(recordingId, 20, picture)).rejects.toMatchObject({
    status: 409,
  });

  const { items } = await listMyVoiceRecordings();
  expect(items.filter(({ isNote }) => isNote)).toMatchObject([{ screenshotCount: 3 }]);
  expect(heldBy(customer, recordingId)?.text).toBe('The button is hidden.');
});
