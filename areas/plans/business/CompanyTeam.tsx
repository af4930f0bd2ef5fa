import { StyleSheet, Text, View } from 'react-native';

import { memberName, permissionSummary } from '@/areas/plans/business/company-words';
import { SectionError, SectionHeading } from '@/areas/plans/business/sections';
import { Badge } from '@/components/Badge';
import { Users } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, colors, spacing } from '@/components/theme/tokens';
import type { BusinessMember } from '@/services/business/business.types';
import { codeTitle } from '@/utils/code-words';

type CompanyTeamProps = { members: BusinessMember[] | undefined; hasFailed: boolean };

export const CompanyTeam = ({ members, hasFailed }: CompanyTeamProps) => (
  <View style={styles.section}>
    <SectionHeading
      icon={Users}
      subtitle="Your role controls what company records and future actions you can use."
      title="Team and permissions"
    />
    {hasFailed ? <SectionError text="Team access could not be loaded." /> : null}
    {members?.map((member) => (
      <View key={member.id} accessible style={styles.member}>
        <View style={styles.words}>
          <Text style={styles.name}>{memberName(member)}</Text>
          <Text style={styles.text}>{permissionSummary(member)}</Text>
        </View>
        {member.role ? (
          <Badge
            backgroundColor={colors.primaryLight}
            color={colors.primary}
            label={codeTitle(member.role)}
          />
        ) : null}
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  member: {
    alignItems: 'center',
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingVertical: spacing.sm,
    rowGap: spacing.xs,
  },
  words: { flexBasis: 200, flexGrow: 1, flexShrink: 1 },
  name: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
});
