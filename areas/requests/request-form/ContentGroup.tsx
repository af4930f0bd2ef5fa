import { useState, type ReactNode, type Ref } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { JobMediaPicker } from '@/areas/media/JobMediaPicker';
import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import {
  failedMediaLine,
  REQUEST_CONTENT_ERROR,
  REQUEST_CONTENT_ERROR_WITH_QUESTIONS,
  REQUEST_GROUP_NOTE,
  REQUEST_MEDIA_PRIVACY,
  sendWithoutLabel,
} from '@/areas/requests/request-copy';
import { edgeOf, frameStyle } from '@/areas/requests/request-form/edges';
import { FormInput } from '@/areas/requests/request-form/FormInput';
import { InlineError, neededTag, Step, Tag, TAG_WORDS } from '@/areas/requests/request-form/Step';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { RequestConfig } from '@/hooks/useRequestConfig';
import type { MediaKind } from '@/services/media/media-types';

const LINES = 5;

const renderMediaSection = (kind: MediaKind, content: ReactNode) => (
  <Step id={kind}>{content}</Step>
);

type ContentGroupProps = {
  ref: Ref<View>;
  /** There are words, media or answers to go by. */
  isDone: boolean;
  /** Where the frame asks for more than that. */
  isFrameFilled?: boolean;
  showErrors: boolean;
  /** False where a failed file, which is tried once more with the send, stands for the missing content. */
  asksForContent?: boolean;
  hasQuestions: boolean;
  description: string;
  onDescribe: (text: string) => void;
  placeholder: string;
  descriptionTestID?: string;
  /** Under the description. */
  children?: ReactNode;
  uploads: JobMediaUploads;
  limits: RequestConfig['jobMedia'];
  disabled: boolean;
  showFailed: boolean;
  onSendWithoutFailed?: () => void;
};

/** The job in words, photos, a video or a voice note. One of them is enough. */
export function ContentGroup({
  ref,
  isDone,
  isFrameFilled = isDone,
  showErrors,
  asksForContent = true,
  hasQuestions,
  description,
  onDescribe,
  placeholder,
  descriptionTestID,
  children,
  uploads,
  limits,
  disabled,
  showFailed,
  onSendWithoutFailed,
}: ContentGroupProps) {
  const [isFocused, setIsFocused] = useState(false);
  const tag = neededTag(isDone);
  const lacksContent = showErrors && !isDone && asksForContent;
  const failed = uploads.items.filter(({ status }) => status === 'failed');

  return (
    <View
      ref={ref}
      collapsable={false}
      style={[styles.group, frameStyle(edgeOf(isFrameFilled, showErrors), spacing.base)]}
      testID="request-group"
    >
      <View
        accessible
        accessibilityLabel={`${REQUEST_GROUP_NOTE} ${TAG_WORDS[tag]}.`}
        style={styles.head}
      >
        <Tag tag={tag} testID="request-group-tag" />
        <Text style={styles.note} testID="request-group-note">
          {REQUEST_GROUP_NOTE}
        </Text>
      </View>
      <Step id="describe">
        <FormInput
          accessibilityLabel="Describe the job"
          edge={lacksContent ? 'error' : 'filled'}
          maxLength={2000}
          multiline
          numberOfLines={LINES}
          onBlur={() => setIsFocused(false)}
          onChangeText={onDescribe}
          onFocus={() => setIsFocused(true)}
          placeholder={isFocused ? '' : placeholder}
          style={styles.description}
          testID={descriptionTestID}
          value={description}
        />
        {children}
      </Step>
      <JobMediaPicker
        disabled={disabled}
        limits={limits}
        renderSection={renderMediaSection}
        uploads={uploads}
      />
      <Text style={styles.privacy}>{REQUEST_MEDIA_PRIVACY}</Text>
      {lacksContent ? (
        <InlineError
          message={hasQuestions ? REQUEST_CONTENT_ERROR_WITH_QUESTIONS : REQUEST_CONTENT_ERROR}
          testID="request-content-error"
        />
      ) : null}
      {showFailed && failed.length > 0 ? (
        <View style={styles.failed} testID="request-failed-media">
          <InlineError message={failedMediaLine(failed.map(({ kind }) => kind))} />
          {onSendWithoutFailed ? (
            <Pressable
              accessibilityLabel="Send request without the photos or videos that did not go through"
              accessibilityRole="button"
              aria-disabled={disabled || uploads.isUploading}
              disabled={disabled || uploads.isUploading}
              onPress={onSendWithoutFailed}
              style={({ pressed }) => [
                styles.without,
                (pressed || disabled || uploads.isUploading) && styles.faint,
              ]}
            >
              <Text style={styles.withoutText}>{sendWithoutLabel(failed.length)}</Text>
            </Pressable>
          ) : null}
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: spacing.lg },
  head: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.md },
  note: { ...obType.metaStrong, color: obColors.ink, flex: 1 },
  description: { minHeight: LINES * obType.body.lineHeight + 2 * spacing.md + 2 },
  privacy: { ...obType.small, color: obColors.inkBody },
  failed: { gap: spacing.xs },
  without: { alignSelf: 'flex-start', justifyContent: 'center', minHeight: obSize.target },
  withoutText: { ...obType.label, color: obColors.action, textDecorationLine: 'underline' },
  faint: { opacity: 0.5 },
});
