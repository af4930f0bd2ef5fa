import { StyleSheet, Text, View } from 'react-native';

import { HiddenContactText } from '@/areas/chat/HiddenContactText';
import { QUOTE_PAST_WORK, QUOTE_THEIR_NOTE } from '@/areas/job-state/customer-requests-copy';
import { Detail } from '@/areas/quotes/quote-list/Detail';
import { pastWorkPhotos } from '@/areas/quotes/quote-list/quote-card-words';
import { QuoteLines } from '@/areas/quotes/QuoteLines';
import { AlertCircle, CheckCircle2, Clock, MessageSquare } from '@/components/icons';
import { LazyImage } from '@/components/LazyImage';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { quoteDurationWords } from '@/services/quotes/quote-wording';
import type { Quote } from '@/services/quotes/quote.types';

/** What the price is for, in the Service Provider's own words. */
export function QuoteDetails({ quote, name }: { quote: Quote; name: string }) {
  const duration = quoteDurationWords(quote.estimatedDurationMinutes, quote.estimatedDays);
  const note = quote.notes?.trim();
  const lines = quote.lineItems ?? [];
  const photos = pastWorkPhotos(quote);
  return (
    <View style={styles.details} testID={`quote-details-${quote.id}`}>
      <Detail icon={CheckCircle2} label="What is included">
        <HiddenContactText style={styles.text} text={quote.description ?? ''} />
      </Detail>
      {quote.couldChangeIf ? (
        <Detail icon={AlertCircle} label="Could change if">
          <HiddenContactText style={styles.text} text={quote.couldChangeIf} />
        </Detail>
      ) : null}
      {duration ? (
        <Detail icon={Clock} label="How long it takes">
          <Text style={styles.text}>{duration}</Text>
        </Detail>
      ) : null}
      {note ? (
        <Detail icon={MessageSquare} label={QUOTE_THEIR_NOTE}>
          <HiddenContactText style={styles.text} text={note} />
        </Detail>
      ) : null}
      {lines.length > 0 ? (
        <View style={styles.section}>
          <Text style={styles.label}>Breakdown</Text>
          <QuoteLines lines={lines} />
        </View>
      ) : null}
      {photos.length > 0 ? (
        <View style={styles.section} testID="quote-past-work">
          <Text style={styles.label}>{QUOTE_PAST_WORK}</Text>
          <View style={styles.photos}>
            {photos.map((photo, index) => (
              <LazyImage
                key={photo}
                accessibilityLabel={`Past work photo ${index + 1} from ${name}`}
                containerStyle={styles.photo}
                source={photo}
              />
            ))}
          </View>
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: spacing.base },
  text: { ...obType.body, color: obColors.inkBody },
  section: { gap: spacing.sm },
  label: { ...obType.metaStrong, color: obColors.ink },
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  photo: { borderRadius: obRadius.photo, height: 64, width: 64 },
});
