import { SupportHelp } from '@/areas/support/assistant/SupportHelp';
import { AboutApp } from '@/areas/support/help/AboutApp';
import { TERMS_ROW_LABEL } from '@/areas/support/help/HelpScreen';
import { SafetyRows } from '@/areas/support/SafetyRows';
import { FileText, Scale, ShieldCheck } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { Routes } from '@/constants/routes';

/** Where a Service Provider turns with any question; out on jobs, the ways out of danger come first. */
export function ProviderHelpScreen() {
  const { LEGAL, PROVIDER, PROVIDER_TABS } = Routes;
  return (
    <SupportHelp audience="provider" fallback={PROVIDER_TABS.PROVIDER_PROFILE}>
      <SafetyRows appearance="original-blue" />
      <LinkRow icon={Scale} testID="help-disputes" title="Disputes" to={PROVIDER.DISPUTES} />
      <LinkRow icon={ShieldCheck} title="Service Provider standards" to={PROVIDER.STANDARDS} />
      <LinkRow icon={FileText} title={TERMS_ROW_LABEL} to={LEGAL} />
      <AboutApp />
    </SupportHelp>
  );
}
