import { useRouter } from 'expo-router';

import { SupportHelp } from '@/areas/support/assistant/SupportHelp';
import { AboutApp } from '@/areas/support/help/AboutApp';
import { FileText, Scale, ShieldCheck } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { NamedBox } from '@/components/NamedBox';
import { SectionTitle } from '@/components/SectionTitle';
import { Routes } from '@/constants/routes';

export const TERMS_ROW_LABEL = 'Terms & privacy';

/** Where a customer turns with any question. */
export function HelpScreen() {
  const router = useRouter();
  const { CUSTOMER, TABS } = Routes;
  return (
    <SupportHelp
      audience="customer"
      backLabel="Go back from help and support"
      fallback={TABS.PROFILE}
      title="Help & support"
    >
      <ListRow
        appearance="original-blue"
        icon={ShieldCheck}
        onPress={() => router.push(CUSTOMER.SAFETY)}
        testID="help-safety"
        title="Safety"
      />
      <ListRow
        appearance="original-blue"
        icon={Scale}
        onPress={() => router.push(CUSTOMER.DISPUTES)}
        testID="help-disputes"
        title="My disputes"
      />
      <NamedBox accessibilityLabel="Legal" role="group">
        <SectionTitle title="Legal" />
        <ListRow
          appearance="original-blue"
          icon={FileText}
          onPress={() => router.push(CUSTOMER.TERMS)}
          testID="help-terms"
          title={TERMS_ROW_LABEL}
        />
      </NamedBox>
      <AboutApp />
    </SupportHelp>
  );
}
