import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import {
  formatMegabytes,
  installedVersion,
  type AndroidRelease,
} from '@/areas/app-update/android-release.service';
import type { UpdaterView } from '@/areas/app-update/apk-updater.service';
import { notFinishedBody, UPDATE_COPY } from '@/areas/app-update/update-copy';
import {
  BrowserHelpText,
  UpdateActionError,
  UpdateReasons,
  UpdateRecoveryButtons,
} from '@/areas/app-update/UpdateRecovery';
import { Button } from '@/components/Button';
import { borderRadius, colors, typography } from '@/components/theme/tokens';

import { UpdateCard } from './UpdateCard';

export type UpdateOffer = { release: AndroidRelease; required: boolean };

type OfferCardProps = { offer: UpdateOffer; updater: UpdaterView; onLater: () => void };

/** What the card says and offers in each phase of the update. */
export function OfferCard({ offer, updater, onLater }: OfferCardProps) {
  const { release, required } = offer;
  const isAtWork =
    updater.phase === 'downloading' || updater.phase === 'verifying' || updater.phase === 'opening';
  const later = required ? null : <Button title="Later" variant="ghost" onPress={onLater} />;
  const onBack = required || isAtWork ? undefined : onLater;

  switch (updater.phase) {
    case 'downloading':
      return (
        <UpdateCard
          body={<DownloadBody release={release} updater={updater} />}
          actions={<Button title="Cancel" variant="outline" onPress={updater.cancel} />}
        />
      );
    case 'verifying':
      return (
        <UpdateCard
          body={<Said title={UPDATE_COPY.checkingTitle}>{UPDATE_COPY.checkingBody}</Said>}
        />
      );
    case 'opening':
      return (
        <UpdateCard
          body={<Said title={UPDATE_COPY.openingTitle}>{UPDATE_COPY.openingBody}</Said>}
        />
      );
    case 'not-finished':
      return (
        <UpdateCard
          onBack={onBack}
          body={
            <>
              <Said title={UPDATE_COPY.notFinishedTitle}>
                {notFinishedBody(installedVersion().versionName, release.versionName)}
              </Said>
              <UpdateReasons />
              <BrowserHelpText updater={updater} />
            </>
          }
          actions={
            <>
              <UpdateActionError updater={updater} />
              <Button title="Try again" onPress={updater.start} />
              <UpdateRecoveryButtons updater={updater} showAllowInstalls size="sm" />
              {later}
            </>
          }
        />
      );
    case 'restart-needed':
      return (
        <UpdateCard
          onBack={onBack}
          body={
            <>
              <Said title={UPDATE_COPY.restartTitle}>{UPDATE_COPY.restartBody}</Said>
              <BrowserHelpText updater={updater} />
            </>
          }
          actions={
            <>
              <UpdateActionError updater={updater} />
              <UpdateRecoveryButtons updater={updater} showAllowInstalls={false} size="sm" />
              {later}
            </>
          }
        />
      );
    default:
      return (
        <UpdateCard
          onBack={onBack}
          body={<OfferBody offer={offer} updater={updater} />}
          actions={
            <>
              <OfferActions updater={updater} />
              {later}
            </>
          }
        />
      );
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

function wantsRetry(updater: UpdaterView): boolean {
  return updater.phase === 'error' || updater.previousAttemptUnfinished;
}

function OfferBody({
  offer: { release, required },
  updater,
}: {
  offer: UpdateOffer;
  updater: UpdaterView;
}) {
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
      {wantsRetry(updater) ? <BrowserHelpText updater={updater} /> : null}
    </>
  );
}

function OfferActions({ updater }: { updater: UpdaterView }) {
  const retry = wantsRetry(updater);
  return (
    <>
      {updater.error ? (
        <Text style={styles.error} accessibilityLiveRegion="polite" accessibilityRole="alert">
          {updater.error}
        </Text>
      ) : null}
      <UpdateActionError updater={updater} />
      <Button title={retry ? 'Try again' : 'Update'} onPress={updater.start} />
      {retry ? (
        <UpdateRecoveryButtons
          updater={updater}
          showAllowInstalls={updater.previousAttemptUnfinished}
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
  error: { ...typography.bodySmall, color: colors.error },
  track: {
    height: 8,
    borderRadius: borderRadius.full,
    backgroundColor: colors.wash,
    overflow: 'hidden',
  },
  bar: { height: '100%', borderRadius: borderRadius.full, backgroundColor: colors.action },
});
