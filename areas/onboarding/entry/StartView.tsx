import { useQuery, useQueryClient } from '@tanstack/react-query';
import { StyleSheet, Text, View } from 'react-native';

import { StillNeededSheet } from '@/areas/account/StillNeededSheet';
import { useStillNeeded } from '@/areas/account/useStillNeeded';
import { APPLICATION_HELP_CHAT } from '@/areas/onboarding/application-help-chat';
import { APPROVAL_CHANGES_ACCOUNT } from '@/areas/onboarding/application-steps';
import { EntryPage } from '@/areas/onboarding/entry/EntryPage';
import {
  PREPARATION,
  PROVIDER_APPLICATION_ENTRY_WORDS as WORDS,
} from '@/areas/onboarding/entry/entry-words';
import { IconList } from '@/areas/onboarding/entry/IconList';
import { JoinBenefits } from '@/areas/onboarding/entry/JoinBenefits';
import { isFreeToJoin } from '@/areas/onboarding/entry/joining-reasons';
import { tags } from '@/areas/onboarding/tags';
import { ApplicationDisclosure } from '@/components/ApplicationDisclosure';
import { Button } from '@/components/Button';
import { MessageSquare } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import {
  applyDetailsGiven,
  applyDetailsQuery,
  joinFactsQuery,
} from '@/services/onboarding/application.cache';
import { useSignInIntent } from '@/services/sign-in/sign-in-intent.store';

type StartViewProps = {
  userId: string | undefined;
  isStarting: boolean;
  onStart: () => void;
  onLeave: () => void;
};

/** What applying means and takes, and the way into it. */
export function StartView({ userId, isStarting, onStart, onLeave }: StartViewProps) {
  const queryClient = useQueryClient();
  const inviteCode = useSignInIntent((intent) => intent.inviteCode);
  const { data: missing, refetch } = useQuery({
    ...applyDetailsQuery(userId),
    enabled: userId !== undefined,
  });
  const stillNeeded = useStillNeeded('apply');
  const isFree = isFreeToJoin(useQuery(joinFactsQuery).data);
  const reassurance = isFree ? `${WORDS.free} ${WORDS.reassurance}` : WORDS.reassurance;

  const start = () => {
    if (missing?.length) stillNeeded.ask(missing);
    else onStart();
  };
  const sheet = stillNeeded.sheet(() => {
    applyDetailsGiven(queryClient, userId);
    onStart();
  });

  return (
    <EntryPage
      title={WORDS.title}
      actions={
        <>
          <Text style={[tags.sage, styles.reassurance]}>{reassurance}</Text>
          <Button
            appearance="original-blue"
            loading={isStarting}
            size="lg"
            title={WORDS.start}
            onPress={start}
          />
          <Button
            appearance="original-blue"
            title={WORDS.leave}
            variant="ghost"
            onPress={onLeave}
          />
        </>
      }
    >
      {inviteCode ? (
        <Text style={styles.invite} testID="application-invite-applied">
          Invite code {inviteCode} is applied.
        </Text>
      ) : null}
      <Text style={styles.text} testID="application-approval-notice">
        {APPROVAL_CHANGES_ACCOUNT}
      </Text>
      <View>
        <JoinBenefits />
        <ApplicationDisclosure title={WORDS.preparation}>
          <IconList label={WORDS.preparation} rows={PREPARATION} />
          <Text style={[styles.text, styles.note]}>{WORDS.bookDuringReview}</Text>
        </ApplicationDisclosure>
        <LinkRow
          icon={MessageSquare}
          separator={false}
          title="Help with your application"
          to={APPLICATION_HELP_CHAT}
        />
      </View>
      <StillNeededSheet
        {...sheet}
        actionLabel="Save and start"
        onClose={() => {
          sheet.onClose();
          // Some of it may have been given: a number that is confirmed isn't asked for again.
          void refetch();
        }}
      />
    </EntryPage>
  );
}

const styles = StyleSheet.create({
  invite: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.body, color: obColors.inkBody },
  note: { paddingVertical: spacing.sm },
  reassurance: { alignSelf: 'center', textAlign: 'center' },
});
