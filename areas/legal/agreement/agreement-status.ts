import { LEGAL_DOCUMENT_VERSIONS } from '@/services/legal/legal-document-versions';
import type { ProviderSelf } from '@/services/provider/provider-self.types';
import { formatDate } from '@/utils/manila-date';

/** Which version a Service Provider agreed to, and how the text in this app stands to it. */
export function agreementStatusLine(accepted: ProviderSelf['agreement']): string {
  const current = LEGAL_DOCUMENT_VERSIONS.serviceProviderAgreement;
  if (!accepted?.version)
    return `We have no agreement version saved for your account. Below is the current version, ${current}. Message support if you think this is wrong.`;

  const date = formatDate(accepted.acceptedAt);
  const agreed = `You agreed to version ${accepted.version}${date && ` on ${date}`}.`;
  return accepted.version === current
    ? `${agreed} Below is that version. The amounts, hours and percentages in it are today's settings, which may have changed since you agreed.`
    : `${agreed} That version is not in this app. Below is the current version, ${current}. To get a copy of the version you agreed to, tap Message support.`;
}
