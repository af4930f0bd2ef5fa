import { SupportHelp } from '@/areas/support/assistant/SupportHelp';
import { AboutApp } from '@/areas/support/help/AboutApp';
import { FileText, Scale, ShieldCheck } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { NamedBox } from '@/components/NamedBox';
import { SectionTitle } from '@/components/SectionTitle';
import { Routes } from '@/constants/routes';

export const TERMS_ROW_LABEL = 'Terms & privacy';

/** Where a customer turns with any question. */
export function HelpScreen() {
  const { CUSTOMER, TABS } = Routes;
  return (
    <SupportHelp
      audience="customer"
      backLabel="Go back from help and support"
      fallback={TABS.PROFILE}
      title="Help & support"
    >
      <LinkRow icon={ShieldCheck} testID="help-safety" title="Safety" to={CUSTOMER.SAFETY} />
      <LinkRow icon={Scale} testID="help-disputes" title="My disputes" to={CUSTOMER.DISPUTES} />
      <NamedBox accessibilityLabel="Legal" role="group">
        <SectionTitle title="Legal" />
        <LinkRow icon={FileText} testID="help-terms" title={TERMS_ROW_LABEL} to={CUSTOMER.TERMS} />
      </NamedBox>
      <AboutApp />
    </SupportHelp>
  );
}
