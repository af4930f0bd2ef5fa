import { StyleSheet, Text, View } from 'react-native';

import { placeOf, statusBadge } from '@/areas/plans/business/company-words';
import { supportChatRoute } from '@/areas/support/support-route-params';
import { Badge } from '@/components/Badge';
import { Building2, MessageSquare } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { BusinessAccount } from '@/services/business/business.types';
import { codeTitle } from '@/utils/code-words';

/** What the company is, the viewer's part in it, and the way to its support. */
export function CompanyHead({ company }: { company: BusinessAccount }) {
  const { id, companyName, viewerPermissions } = company;
  const kind = [codeTitle(company.businessType), placeOf(company)].filter(Boolean).join(' · ');
  const role = viewerPermissions?.role;
  return (
    <>
      <View style={styles.head}>
        <View style={styles.icon}>
          <Building2 color={obColors.action} size={28} />
        </View>
        <View style={styles.words}>
          <Text accessibilityRole="header" style={styles.name}>
            {companyName}
          </Text>
          {company.status ? <Badge {...statusBadge(company.status)} /> : null}
          {kind ? <Text style={styles.text}>{kind}</Text> : null}
          {role ? <Text style={styles.text}>Your role: {codeTitle(role)}</Text> : null}
        </View>
      </View>
      <View style={styles.support}>
        <LinkRow
          accessibilityLabel={`Get support for ${companyName}`}
          icon={MessageSquare}
          separator={false}
          subtitle="Send this company account to support so the case stays connected to the right workspace."
          title="Get company support"
          to={supportChatRoute({
            businessAccountId: id,
            type: 'general_inquiry',
            subject: `Help with ${companyName}`,
          })}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', gap: spacing.md },
  icon: {
    alignSelf: 'flex-start',
    backgroundColor: obColors.soft,
    borderRadius: obRadius.photo,
    padding: spacing.md,
  },
  words: { flex: 1, gap: spacing.xs },
  name: { ...obType.titleLarge, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
  support: {
    backgroundColor: obColors.card,
    borderRadius: obRadius.card,
    paddingHorizontal: spacing.base,
  },
});
