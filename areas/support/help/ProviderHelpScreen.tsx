import { useRouter } from 'expo-router';

import { SupportHelp } from '@/areas/support/assistant/SupportHelp';
import { AboutApp } from '@/areas/support/help/AboutApp';
import { TERMS_ROW_LABEL } from '@/areas/support/help/HelpScreen';
import { SafetyRows } from '@/areas/support/SafetyRows';
import { FileText, Scale, ShieldCheck } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { Routes } from '@/constants/routes';

/** Where a Service Provider turns with any question; out on jobs, the ways out of danger come first. */
export function ProviderHelpScreen() {
  const router = useRouter();
  const { LEGAL, PROVIDER, PROVIDER_TABS } = Routes;
  return (
    <SupportHelp audience="provider" fallback={PROVIDER_TABS.PROVIDER_PROFILE}>
      <SafetyRows appearance="original-blue" />
      <ListRow
        appearance="original-blue"
        icon={Scale}
        onPress={() => router.push(PROVIDER.DISPUTES)}
        testID="help-disputes"
        title="Disputes"
      />
      <ListRow
        appearance="original-blue"
        icon={ShieldCheck}
        onPress={() => router.push(PROVIDER.STANDARDS)}
        title="Service Provider standards"
      />
      <ListRow
        appearance="original-blue"
        icon={FileText}
        onPress={() => router.push(LEGAL)}
        title={TERMS_ROW_LABEL}
      />
      <AboutApp />
    </SupportHelp>
  );
}
