import { useEffect, useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useCatalogCategories } from '@/areas/catalogue/useCatalogCategories';
import { requestDescribePlaceholder } from '@/areas/requests/request-copy';
import { Button } from '@/components/Button';
import { ColumnInput } from '@/components/ColumnInput';
import { obColors, obType } from '@/components/theme/original-blue';
import { saveWebsiteEntry } from '@/services/places/website-entry.service';
import {
  discardQuoteDraft,
  readQuoteDraft,
  saveQuoteDraft,
} from '@/services/requests/quote-draft.service';
import { capitalized } from '@/utils/code-words';
import type { WebsiteSelection } from '@/utils/public-slug-rules';

/** A name for a service that the catalogue doesn't tell: "aircon-cleaning" reads "Aircon cleaning". */
const serviceTitle = (slug: string): string => capitalized(slug.replaceAll('-', ' '));

type WebsiteQuoteDraftProps = { selection: WebsiteSelection; onContinue: () => void };

/** Lets a visitor describe the job before they sign in; the request form takes the words over afterwards. */
export function WebsiteQuoteDraft({ selection, onContinue }: WebsiteQuoteDraftProps) {
  const { serviceSlug } = selection;
  const { data: categories } = useCatalogCategories();
  const [draft, setDraft] = useState(() => readQuoteDraft(selection, null));
  const [isFocused, setIsFocused] = useState(false);

  useEffect(() => {
    if (!draft) return;
    const timer = setTimeout(
      () => setDraft(readQuoteDraft(selection, null)),
      Math.max(0, draft.expires - Date.now()) + 10,
    );
    return () => clearTimeout(timer);
  }, [draft, selection]);

  const update = (text: string) => {
    saveWebsiteEntry(selection, 'area');
    saveQuoteDraft(selection, text, null);
    setDraft(readQuoteDraft(selection, null));
  };

  return (
    <>
      {serviceSlug ? (
        <Text style={styles.service} testID="website-quote-service">
          {`Service: ${
            categories?.find((category) => category.slug === serviceSlug)?.name ??
            serviceTitle(serviceSlug)
          }`}
        </Text>
      ) : null}
      <ColumnInput
        label="What do you need help with?"
        multiline
        numberOfLines={4}
        maxLength={2000}
        placeholder={isFocused ? '' : requestDescribePlaceholder(serviceSlug)}
        value={draft?.description ?? ''}
        onBlur={() => setIsFocused(false)}
        onChangeText={update}
        onFocus={() => setIsFocused(true)}
        testID="website-quote-description"
      />
      <Text style={styles.note}>
        Sign in or create an account to review and send your request. Keep the app open until then,
        so that what you typed is not lost.
      </Text>
      <Button appearance="original-blue" title="Continue to sign in" onPress={onContinue} />
      {draft?.description ? (
        <Button
          appearance="original-blue"
          title="Discard draft"
          variant="outline"
          onPress={() => {
            discardQuoteDraft();
            setDraft(null);
          }}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  service: { ...obType.bodyStrong, color: obColors.ink },
  note: { ...obType.small, color: obColors.inkBody },
});
