import { useRef, useState } from 'react';
import { z } from 'zod';

import { useInterruptedPick } from '@/areas/media/useInterruptedPick';
import { useApplicationOperation, type IsWanted } from '@/areas/onboarding/useApplicationOperation';
import type { CameraOptions, PickerAsset } from '@/platform/photo-picker';
import {
  applicationFieldsFromStore,
  applicationStoreFields,
} from '@/services/onboarding/application-draft.service';
import {
  type ApplicationFields,
  draftFieldsSchema,
  isSameApplication,
} from '@/services/onboarding/application-fields';
import {
  isApplicationLeaseCurrent,
  leaseOf,
  saveApplicationForm,
  useApplicationSession,
} from '@/services/onboarding/application-session.store';
import { useOnboardingStore } from '@/services/onboarding/onboarding.store';
import { pickPhoto, shrinkPhoto, uploadPhoto } from '@/services/media/single-photo';
import type { ClosedSource, PhotoSource } from '@/services/media/pick-photos';
import type { UploadContext } from '@/services/media/uploads.service';
import { showToast } from '@/services/toast.service';
import { lazy, type RecordOf } from '@/utils/record-fields';

export type PhotoProblem = ClosedSource | 'failed';

/** `preview` is the photo on this phone; `reference` is what the application holds of it. */
type AddedPhoto = { reference: string; preview: string };

/** `application`: whose draft a photo is going up for. */
type Adding = { isWanted: IsWanted; application: ReturnType<typeof leaseOf> };

const typedRecord = lazy(() =>
  z.object({
    fields: draftFieldsSchema(),
    /** What the draft said then. */
    saved: draftFieldsSchema(),
  }),
);
type Typed = RecordOf<typeof typedRecord>;

const answersNow = () => applicationFieldsFromStore(useOnboardingStore.getState());

function typedNow(): Typed {
  const fields = answersNow();
  return { fields, saved: useApplicationSession.getState().savedInput ?? fields };
}

/**
 * What wasn't saved any more. Whoever comes back saves the steps before this one anew, so the draft is another by now: an
 * answer that has changed in it is newer.
 */
function restoreTyped({ fields, saved }: Typed): void {
  const now = answersNow();
  const names = Object.keys(fields) as (keyof ApplicationFields)[];
  const isAsSaved = (name: keyof ApplicationFields) =>
    isSameApplication(now, { ...now, [name]: saved[name] });
  const typed = names.filter(isAsSaved).map((name) => [name, fields[name]]);
  useOnboardingStore
    .getState()
    .patch(applicationStoreFields({ ...now, ...Object.fromEntries(typed) }));
}

type Options<Slot extends string> = {
  /** What the step has photos for, and as what each is uploaded. */
  contexts: Readonly<Record<Slot, UploadContext>>;
  cameraType?: CameraOptions['cameraType'];
  onStart: (slot: Slot) => void;
  onAdded: (slot: Slot, photo: AddedPhoto) => void;
  onProblem: (slot: Slot, problem: PhotoProblem) => void;
};

/**
 * The photos of an application, one after the other: each is taken or chosen, shrunk, uploaded at once and saved with the
 * draft. Whoever leaves the step meanwhile is told that the photo isn't saved.
 */
export function useApplicationPhotos<Slot extends string>({
  contexts,
  cameraType,
  onStart,
  onAdded,
  onProblem,
}: Options<Slot>) {
  const ownerId = useApplicationSession((session) => session.ownerId);
  const [uploading, setUploading] = useState<Slot | null>(null);
  const underWay = useRef<Adding | null>(null);
  const { begin } = useApplicationOperation(() => {
    const application = underWay.current?.application;
    if (application && isApplicationLeaseCurrent(application))
      showToast("The new photo for your application wasn't saved. Add it again.", 'warning');
    underWay.current = null;
    setUploading(null);
  });

  const formIdOf = (slot: Slot) => `application ${ownerId} ${slot}`;

  async function add(
    slot: Slot,
    pick: (isWanted: IsWanted) => Promise<PickerAsset | PhotoProblem | null>,
  ): Promise<void> {
    if (underWay.current?.isWanted()) return;
    const isWanted = begin();
    if (!isWanted?.()) return;
    const adding: Adding = { isWanted, application: null };
    underWay.current = adding;
    setUploading(slot);
    onStart(slot);
    try {
      const picked = await pick(isWanted);
      if (!picked || !isWanted()) return;
      if (typeof picked === 'string') onProblem(slot, picked);
      else {
        adding.application = leaseOf(useApplicationSession.getState());
        onAdded(slot, await upload(picked, contexts[slot], isWanted));
        adding.application = null;
        // The next photo may end the app.
        await saveApplicationForm();
      }
    } catch {
      if (isWanted()) onProblem(slot, 'failed');
    } finally {
      if (isWanted()) setUploading(null);
      if (underWay.current === adding) underWay.current = null;
    }
  }

  const slots = Object.keys(contexts) as Slot[];
  useInterruptedPick(slots.map(formIdOf), async ({ formId, typed, take }) => {
    const found = typed(typedRecord());
    if (found) restoreTyped(found);
    const slot = slots.find((one) => formIdOf(one) === formId);
    if (slot) await add(slot, async () => (await take())[0] ?? null);
  });

  return {
    /** What a photo is being added for. */
    uploading,
    add: (slot: Slot, source: PhotoSource) =>
      void add(slot, (isWanted) =>
        pickPhoto(source, { formId: formIdOf(slot), typed: typedNow(), cameraType, isWanted }),
      ),
  };
}

async function upload(
  asset: PickerAsset,
  context: UploadContext,
  isWanted: IsWanted,
): Promise<AddedPhoto> {
  const preview = await shrinkPhoto(asset);
  return { reference: await uploadPhoto(preview, context, isWanted), preview };
}
