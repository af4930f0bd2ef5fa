import { type ReactElement } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { CheckCircle2, CircleX, Hourglass } from '@/components/icons';
import { TextLink } from '@/components/TextLink';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { openUrl } from '@/platform/browser';
import { type DataExport, getDataExportDownloadUrl } from '@/services/account/account-data.service';
import { getErrorMessage } from '@/services/http/error-message';
import { showToast } from '@/services/toast.service';
import { formatDate } from '@/utils/manila-date';

const SHOWN = 3;

type RecentDownloadsProps = {
  exports: readonly DataExport[] | undefined;
  renderItem: (item: DataExport) => ReactElement;
};

/** The latest copies of the person's data. Nothing stands here while there is none. */
export function RecentDownloads({ exports = [], renderItem }: RecentDownloadsProps) {
  if (exports.length === 0) return null;
  return (
    <View testID="data-privacy-download-history">
      <Text accessibilityRole="header" style={styles.title}>
        Recent downloads
      </Text>
      {exports.slice(0, SHOWN).map((item) => (
        <View key={item.id} style={styles.item}>
          {renderItem(item)}
        </View>
      ))}
    </View>
  );
}

export function ExportStatusIcon({ status }: Pick<DataExport, 'status'>) {
  if (status === 'completed') return <CheckCircle2 color={obColors.successInk} size={18} />;
  if (status === 'failed') return <CircleX color={obColors.danger} size={18} />;
  if (status === 'expired') return <CircleX color={obColors.inkMuted} size={18} />;
  return <Hourglass color={obColors.inkBody} size={18} />;
}

/** Until when a finished export can be fetched; nothing where that isn't known. */
export function exportExpiry({ status, expiresAt }: DataExport): string {
  const date = status === 'completed' ? formatDate(expiresAt) : '';
  return date && `Expires ${date}`;
}

type DownloadLinkProps = { item: DataExport; failed: string; testID: string };

/** Opens the file outside the app. */
export function DownloadLink({ item, failed, testID }: DownloadLinkProps) {
  const { isBusy, run } = useOneAtATime();
  if (item.status !== 'completed' || !item.downloadAvailable) return null;

  async function open(): Promise<void> {
    try {
      await openUrl(await getDataExportDownloadUrl(item.id));
    } catch (failure) {
      showToast(getErrorMessage(failure, failed), 'error');
    }
  }

  return (
    <TextLink
      appearance="original-blue"
      disabled={isBusy}
      onPress={() => void run(open)}
      spoken="Download exported data file"
      style={styles.link}
      testID={testID}
      text={isBusy ? 'Opening…' : 'Download'}
    />
  );
}

const styles = StyleSheet.create({
  title: { ...obType.bodyStrong, color: obColors.ink },
  item: {
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    gap: spacing.xs,
    paddingVertical: spacing.md,
  },
  link: { minWidth: obSize.target },
});
