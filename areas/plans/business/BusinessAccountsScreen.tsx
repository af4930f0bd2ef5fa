import { placeOf, plainLabel } from '@/areas/plans/business/company-words';
import { EmptyState } from '@/components/EmptyState';
import { Building2 } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { MorePages } from '@/components/MorePages';
import { ReadList } from '@/components/ReadList';
import { Screen } from '@/components/Screen';
import { obColors } from '@/components/theme/original-blue';
import { buildRoute, Routes } from '@/constants/routes';
import { usePages } from '@/hooks/usePages';
import { businessAccountsQuery } from '@/services/business/business.cache';
import type { BusinessAccount } from '@/services/business/business.types';

const COMPANY_LIST_MAX_WIDTH = 1040;

const FAILURE = "Couldn't load company workspaces";

/** The companies in whose team somebody is. */
export function BusinessAccountsScreen() {
  const companies = usePages(businessAccountsQuery);
  const last = companies.items.at(-1);
  return (
    <Screen
      backLabel="Go back from company workspaces"
      fallback={Routes.TABS.PROFILE}
      title="Company workspaces"
    >
      <ReadList
        empty={
          <EmptyState
            appearance="original-blue"
            description="A company workspace lets your team book under one account. Ask your company's admin to add you."
            icon={<Building2 color={obColors.inkMuted} size={48} />}
            title="No company workspaces"
          />
        }
        failure={{ title: FAILURE, retrySpoken: 'Retry loading company workspaces' }}
        foot={
          <MorePages busyTitle="Loading…" failure={FAILURE} list={companies} title="Load more" />
        }
        keyOf={({ id }) => id}
        maxWidth={COMPANY_LIST_MAX_WIDTH}
        name="Company workspaces"
        onEnd={companies.readOn}
        read={companies.read}
        renderItem={(company) => <CompanyRow company={company} isLast={company === last} />}
      />
    </Screen>
  );
}

function CompanyRow({ company, isLast }: { company: BusinessAccount; isLast: boolean }) {
  const status = plainLabel(company.status);
  const open = `Open ${company.companyName} company workspace`;
  return (
    <LinkRow
      accessibilityLabel={status ? `${open}, ${status}` : open}
      icon={Building2}
      separator={!isLast}
      subtitle={[plainLabel(company.businessType), placeOf(company)].filter(Boolean).join(' · ')}
      testID={`company-row-${company.id}`}
      title={company.companyName}
      to={buildRoute(Routes.CUSTOMER.BUSINESS_ACCOUNT_DETAIL, { id: company.id })}
      value={status}
    />
  );
}
