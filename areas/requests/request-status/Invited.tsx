import { distanceAwayWords } from '@/areas/catalogue/distance-words';
import {
  invitedStateTag,
  QUOTE_NEW_PROVIDER,
  REQUEST_INVITED_TITLE,
} from '@/areas/job-state/customer-requests-copy';
import { MessageButton } from '@/areas/requests/request-status/MessageButton';
import { canMessageInvited, invitedName } from '@/areas/requests/request-status/people';
import { PERSON_WORDS_INSET, PersonCard } from '@/areas/requests/request-status/PersonCard';
import { Section } from '@/areas/requests/request-status/Section';
import type { Request } from '@/areas/requests/request-status/useRequest';
import { useRequestLinks } from '@/areas/requests/useRequestLinks';
import { ObStatusTag } from '@/components/ObStatusTag';
import type { InvitedProvider } from '@/services/requests/job-request.types';
import { ratingText } from '@/utils/rating';

/** Everybody whom the request was sent to. */
export function Invited({ request }: { request: Request }) {
  const { invited, standing } = request;
  if (standing.stage === 'booked' || standing.stage === 'closed' || invited.length === 0)
    return null;
  return (
    <Section testID="request-detail-invited" title={REQUEST_INVITED_TITLE}>
      {invited.map((provider) => (
        <InvitedCard key={provider.providerId} provider={provider} request={request} />
      ))}
    </Section>
  );
}

function InvitedCard({ provider, request }: { provider: InvitedProvider; request: Request }) {
  const { answers, bookingId, config } = request;
  const links = useRequestLinks(bookingId);
  const { providerId, providerUserId, averageRating, state } = provider;
  const name = invitedName(provider);
  const quoteId = answers.find(({ quote }) => quote.providerId === providerId)?.quote.id;
  const rating =
    typeof averageRating === 'number' ? `${ratingText(averageRating)} rating` : QUOTE_NEW_PROVIDER;
  return (
    <PersonCard
      line={[rating, distanceAwayWords(provider.distanceKm)].filter(Boolean).join(' · ')}
      name={name}
      onOpen={() => links.toProfile(providerId, quoteId)}
      photoUrl={provider.avatarUrl}
      tag={
        <ObStatusTag
          {...invitedStateTag(state)}
          testID={`request-detail-invited-tag-${providerId}`}
        />
      }
      testID={`request-detail-invited-${providerId}`}
    >
      {canMessageInvited(provider, answers, config.requestThreadsEnabled) ? (
        <MessageButton
          fullWidth={false}
          name={name}
          onPress={() => links.toChat(providerUserId)}
          style={{ marginLeft: PERSON_WORDS_INSET }}
          testID={`request-detail-invited-message-${providerId}`}
        />
      ) : null}
    </PersonCard>
  );
}
