import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import {
  formatMegabytes,
  installedVersion,
  type AndroidRelease,
} from '@/areas/app-update/android-release.service';
import type { UpdaterView } from '@/areas/app-update/apk-updater.service';
import { notFinishedBody, UPDATE_COPY } from '@/areas/app-update/update-copy';
import { UpdateCard } from '@/areas/app-update/UpdateCard';
import {
  BrowserHelpText,
  UpdateActionError,
  UpdateReasons,
  UpdateRecoveryButtons,
  wantsRetry,
} from '@/areas/app-update/UpdateRecovery';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { borderRadius, colors, typography } from '@/components/theme/tokens';

export type UpdateOffer = { release: AndroidRelease; required: boolean };

type OfferProps = { offer: UpdateOffer; updater: UpdaterView };

/** What the card says and offers in each phase of the update. */
export function OfferCard({ offer, updater, onLater }: OfferProps & { onLater: () => void }) {
  const { phase } = updater;
  const isUnderWay = phase === 'downloading' || phase === 'verifying' || phase === 'opening';
  const canWait = !offer.required && !isUnderWay;
  return (
    <UpdateCard
      onBack={canWait ? onLater : undefined}
      body={
        <>
          <Words offer={offer} updater={updater} />
          {wantsRetry(updater) ? <BrowserHelpText updater={updater} /> : null}
        </>
      }
      actions={
        phase === 'downloading' ? (
          <Button title="Cancel" variant="outline" onPress={updater.cancel} />
        ) : isUnderWay ? null : (
          <>
            <WaysOn updater={updater} />
            {canWait ? <Button title="Later" variant="ghost" onPress={onLater} /> : null}
          </>
        )
      }
    />
  );
}

function Words({ offer, updater }: OfferProps) {
  const { release } = offer;
  switch (updater.phase) {
    case 'downloading':
      return <DownloadBody release={release} updater={updater} />;
    case 'verifying':
      return <Said title={UPDATE_COPY.checkingTitle}>{UPDATE_COPY.checkingBody}</Said>;
    case 'opening':
      return <Said title={UPDATE_COPY.openingTitle}>{UPDATE_COPY.openingBody}</Said>;
    case 'restart-needed':
      return <Said title={UPDATE_COPY.restartTitle}>{UPDATE_COPY.restartBody}</Said>;
    case 'not-finished':
      return (
        <>
          <Said title={UPDATE_COPY.notFinishedTitle}>
            {notFinishedBody(installedVersion().versionName, release.versionName)}
          </Said>
          <UpdateReasons />
        </>
      );
    default:
      return <OfferBody offer={offer} updater={updater} />;
  }
}

/** A title with a sentence or two under it. */
export function Said({ title, children }: { title: string; children: ReactNode }) {
  return (
    <>
      <Text style={styles.title} accessibilityRole="header">
        {title}
      </Text>
      <Text style={styles.text}>{children}</Text>
    </>
  );
}

function DownloadBody({ release, updater }: { release: AndroidRelease; updater: UpdaterView }) {
  const { percent, received, total } = updater;
  return (
    <>
      <Said
        title={UPDATE_COPY.downloadingTitle}
      >{`Version ${release.versionName}: ${percent}%`}</Said>
      <View
        style={styles.track}
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={`Download progress ${percent} percent`}
      >
        <View style={[styles.bar, { width: `${percent}%` }]} />
      </View>
      <Text style={styles.note}>{`${formatMegabytes(received)} of ${formatMegabytes(total)}`}</Text>
    </>
  );
}

function OfferBody({ offer: { release, required }, updater }: OfferProps) {
  return (
    <>
      <Said title={required ? 'Update required' : 'Update available'}>
        {required
          ? `This version of Dalvenora PH is no longer supported. Please install version ${release.versionName} to continue.`
          : `Version ${release.versionName} of Dalvenora PH is ready (${formatMegabytes(release.size)}). Your account and data stay on this phone.`}
      </Said>
      {release.notes ? <Text style={styles.note}>{release.notes}</Text> : null}
      {updater.previousAttemptUnfinished ? (
        <>
          <Text style={styles.warning}>{UPDATE_COPY.lastNotFinished}</Text>
          <UpdateReasons />
        </>
      ) : (
        <Text style={styles.help}>{UPDATE_COPY.howItWorks}</Text>
      )}
    </>
  );
}

function WaysOn({ updater }: { updater: UpdaterView }) {
  const { phase, previousAttemptUnfinished } = updater;
  const isRetry = wantsRetry(updater);
  return (
    <>
      <FormError text={updater.error} />
      <UpdateActionError updater={updater} />
      {phase === 'restart-needed' ? null : (
        <Button title={isRetry ? 'Try again' : 'Update'} onPress={updater.start} />
      )}
      {isRetry ? (
        <UpdateRecoveryButtons
          updater={updater}
          showAllowInstalls={phase === 'not-finished' || previousAttemptUnfinished}
          size="sm"
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  title: { ...typography.h2, color: colors.text },
  text: { ...typography.body, color: colors.text },
  note: { ...typography.bodySmall, color: colors.textSecondary },
  help: { ...typography.caption, color: colors.textSecondary },
  warning: { ...typography.body, fontWeight: '600', color: colors.error },
  track: {
    height: 8,
    borderRadius: borderRadius.full,
    backgroundColor: colors.wash,
    overflow: 'hidden',
  },
  bar: { height: '100%', borderRadius: borderRadius.full, backgroundColor: colors.action },
});
