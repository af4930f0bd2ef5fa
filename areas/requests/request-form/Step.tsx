import type { ReactNode, Ref } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import {
  keepLastWordsTogether,
  REQUEST_TAG_DONE,
  REQUEST_TAG_NEEDED,
  REQUEST_TAG_OPTIONAL,
  sectionSpoken,
} from '@/areas/requests/request-copy';
import { STEPS, type StepId } from '@/areas/requests/request-form/steps';
import { AlertCircle, Check } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type TagWord = 'needed' | 'optional' | 'done';

export const TAG_WORDS: Readonly<Record<TagWord, string>> = {
  needed: REQUEST_TAG_NEEDED,
  optional: REQUEST_TAG_OPTIONAL,
  done: REQUEST_TAG_DONE,
};

export const neededTag = (isDone: boolean): TagWord => (isDone ? 'done' : 'needed');

const TAG_LOOKS: Readonly<Record<TagWord, { fill: string; ink: string }>> = {
  needed: { fill: obColors.soft, ink: obColors.action },
  optional: { fill: obColors.card, ink: obColors.inkBody },
  done: { fill: obColors.success, ink: obColors.successInk },
};

/** Whether a part is needed, optional or done. Screen readers hear it with the part's title. */
export function Tag({ tag, testID }: { tag: TagWord; testID?: string }) {
  const { fill, ink } = TAG_LOOKS[tag];
  return (
    <View aria-hidden style={[styles.tag, { backgroundColor: fill }]} testID={testID}>
      {tag === 'done' ? <Check color={ink} size={14} strokeWidth={3} /> : null}
      <Text style={[styles.tagText, { color: ink }]}>{TAG_WORDS[tag]}</Text>
    </View>
  );
}

type InlineErrorProps = { message: string; testID?: string };

export function InlineError({ message, testID }: InlineErrorProps) {
  return (
    <View style={styles.error} testID={testID}>
      <View aria-hidden style={styles.errorIcon}>
        <AlertCircle color={obColors.danger} size={18} />
      </View>
      <Text accessibilityLiveRegion="polite" accessibilityRole="alert" style={styles.errorText}>
        {message}
      </Text>
    </View>
  );
}

type StepProps = {
  id: StepId;
  /** In place of the part's usual line. */
  line?: string;
  tag?: TagWord | null;
  ref?: Ref<View>;
  children?: ReactNode;
};

/** One part of a job request form under its title. */
export function Step({ id, line, tag, ref, children }: StepProps) {
  const { title, line: usualLine, icon: Icon, fill, ink } = STEPS[id];
  const helper = line ?? usualLine;
  const testID = `request-step-${id}`;
  return (
    <View ref={ref} collapsable={false} style={styles.step} testID={testID}>
      <View style={styles.head}>
        <View
          aria-hidden
          style={[styles.tile, { backgroundColor: fill }]}
          testID={`${testID}-tile`}
        >
          <Icon color={ink} size={20} />
        </View>
        <View style={styles.words}>
          <View style={styles.titleRow}>
            <Text
              // Android doesn't take a label back.
              key={tag ? 'tagged' : 'plain'}
              accessibilityLabel={tag ? sectionSpoken(title, TAG_WORDS[tag]) : undefined}
              accessibilityRole="header"
              style={styles.title}
            >
              {title}
            </Text>
            {tag ? <Tag tag={tag} testID={`${testID}-tag`} /> : null}
          </View>
          {helper ? <Text style={styles.line}>{keepLastWordsTogether(helper)}</Text> : null}
        </View>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  tag: {
    alignItems: 'center',
    borderRadius: obRadius.round,
    flexDirection: 'row',
    gap: spacing.xs,
    paddingHorizontal: 10,
    paddingVertical: 3,
  },
  tagText: { ...obType.label, fontSize: 13 },
  error: { flexDirection: 'row', gap: spacing.sm },
  errorIcon: { paddingTop: 1 },
  errorText: { ...obType.meta, color: obColors.danger, flex: 1 },
  step: { gap: spacing.md },
  head: { flexDirection: 'row', gap: spacing.md },
  tile: {
    alignItems: 'center',
    borderRadius: obRadius.button,
    height: 40,
    justifyContent: 'center',
    width: 40,
  },
  words: { flex: 1, gap: 2, justifyContent: 'center' },
  titleRow: {
    alignItems: 'center',
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: spacing.xs,
  },
  title: { ...obType.title, color: obColors.ink, flexShrink: 1 },
  line: { ...obType.meta, color: obColors.inkBody },
});
