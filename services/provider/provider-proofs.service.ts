/** What a Service Provider shows or sends as proof: each change is made once, also when its answer is lost. */
import { heldBefore, sendOrFind } from '@/services/http/send-or-find';
import {
  addCertification,
  addPortfolioItem,
  getMyCertifications,
  getMyPortfolio,
  getMyTrust,
  removeCertification,
  removePortfolioItem,
  submitClearance,
  updateCertification,
  updatePortfolioItem,
} from '@/services/provider/provider-self.service';
import type {
  Certification,
  CertificationBody,
  ClearanceKind,
  NewPortfolioItem,
  PortfolioItem,
  TrustRecord,
} from '@/services/provider/provider-self.types';

// Photos and videos of past work

/** Known by the link that its upload gave. */
export const publishWork = (item: NewPortfolioItem): Promise<PortfolioItem> =>
  sendOrFind({
    what: `publish ${item.imageUrl}`,
    send: () => addPortfolioItem(item),
    find: async () =>
      (await getMyPortfolio()).find(({ imageUrl }) => imageUrl === item.imageUrl) ?? null,
  });

/** An empty caption takes it away. */
export async function changeCaption(id: string, caption: string): Promise<void> {
  await sendOrFind<unknown, boolean>({
    what: `caption ${id}`,
    send: () => updatePortfolioItem(id, { caption }),
    find: async () =>
      (await getMyPortfolio()).some((item) => item.id === id && (item.caption ?? '') === caption),
  });
}

export async function takeWorkDown(id: string): Promise<void> {
  await sendOrFind<unknown, boolean>({
    what: `take down ${id}`,
    send: () => removePortfolioItem(id),
    find: async () => !(await getMyPortfolio()).some((item) => item.id === id),
  });
}

// Certifications

/** `listed`: those that the screen shows. The new one is known by standing beside them. */
export async function publishCertification(
  body: CertificationBody,
  listed: readonly Certification[],
): Promise<void> {
  const { name, certificateNumber, issuedDate, expiryDate } = body;
  const wish = JSON.stringify([name, certificateNumber, issuedDate, expiryDate]);
  const press = `add certification ${wish} beside `;
  const alike = (certifications: readonly Certification[]) =>
    certifications.filter((saved) => holds(saved, body)).length;
  const before = await heldBefore(press, async () => String(alike(listed)));
  await sendOrFind<unknown, boolean>({
    what: press + before,
    send: () => addCertification(body),
    find: async () => alike(await getMyCertifications()) > Number(before),
  });
}

/** A new photo in place of another one can't be seen from here: without an answer it counts as not saved. */
export async function changeCertification(
  known: Certification,
  body: CertificationBody,
): Promise<void> {
  const { certificateUrl = '' } = body;
  await sendOrFind<unknown, boolean>({
    what: `change certification ${known.id} ${certificateUrl}`,
    send: () => updateCertification(known.id, body),
    find: async () => {
      const saved = (await getMyCertifications()).find(({ id }) => id === known.id);
      const hasPhoto = !certificateUrl || (saved?.hasDocument === true && !known.hasDocument);
      return saved !== undefined && hasPhoto && holds(saved, body);
    },
  });
}

export async function deleteCertification(id: string): Promise<void> {
  await sendOrFind<unknown, boolean>({
    what: `delete certification ${id}`,
    send: () => removeCertification(id),
    find: async () => !(await getMyCertifications()).some((saved) => saved.id === id),
  });
}

const dayOf = (date: string | null | undefined) => date?.slice(0, 10) ?? '';

/** An issuing body that isn't sent stays as it was. */
const holds = (saved: Certification, body: CertificationBody) =>
  saved.name === body.name &&
  (body.issuingBody === undefined || saved.issuingBody === body.issuingBody) &&
  (saved.certificateNumber ?? '') === (body.certificateNumber ?? '') &&
  dayOf(saved.issuedDate) === dayOf(body.issuedDate) &&
  dayOf(saved.expiryDate) === dayOf(body.expiryDate);

// Clearances

type SentClearance = {
  kind: ClearanceKind;
  /** What its upload gave. */
  documentUrl: string;
  validUntil: string;
  referenceNumber?: string;
};

/** None can be sent while one of its kind is being checked: finding it so means that this one has arrived. */
export const sendClearance = ({
  kind,
  documentUrl,
  validUntil,
  referenceNumber,
}: SentClearance): Promise<TrustRecord> =>
  sendOrFind({
    what: `send ${kind} clearance ${documentUrl}`,
    send: () => submitClearance(kind, documentUrl, validUntil, referenceNumber),
    find: async () => {
      const trust = await getMyTrust();
      return trust[kind]?.state === 'being_checked' ? trust : null;
    },
  });
