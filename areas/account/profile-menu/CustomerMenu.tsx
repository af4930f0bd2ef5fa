import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { AccountMenuGroup } from '@/areas/account/account-menu.types';
import { PanelGroup } from '@/areas/account/profile-menu/PanelGroup';
import { useCustomerAccountMenu } from '@/areas/account/useCustomerAccountMenu';
import { Briefcase, ChevronRight, FileText, User } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';

const OFFER_TITLE = 'Offer your services';
const OFFER_LINE = 'Get job requests near you';

type CustomerMenuProps = {
  /** Offers people who are only customers to work with the app too. */
  showOffer: boolean;
  onClose: () => void;
  onHelp?: () => void;
};

export function CustomerMenu({ showOffer, onClose, onHelp }: CustomerMenuProps) {
  const router = useRouter();
  const { accountItems, activityItems, moreItems, application } = useCustomerAccountMenu({
    onHelp,
    hidesApplication: showOffer,
  });

  const editProfile = {
    label: 'Edit profile',
    icon: User,
    onPress: () => router.push(Routes.CUSTOMER.EDIT_PROFILE),
    testID: 'edit-profile',
  };
  const terms = {
    label: 'Terms & privacy',
    icon: FileText,
    onPress: () => router.push(Routes.CUSTOMER.TERMS),
    testID: 'terms',
  };
  const groups: AccountMenuGroup[] = [
    { title: 'My account', items: [editProfile, ...accountItems] },
    { title: 'Activity', items: activityItems },
    { title: 'Help', items: [...moreItems, terms] },
  ];

  return (
    <>
      {showOffer && application.show ? (
        <OfferCard application={application} onClose={onClose} />
      ) : null}
      {groups.map((group) => (
        <PanelGroup key={group.title} group={group} onClose={onClose} />
      ))}
    </>
  );
}

type OfferCardProps = {
  application: ReturnType<typeof useCustomerAccountMenu>['application'];
  onClose: () => void;
};

function OfferCard({ application: { started, label, onPress }, onClose }: OfferCardProps) {
  return (
    <Pressable
      accessibilityLabel={started ? label : `${OFFER_TITLE}. ${OFFER_LINE}`}
      accessibilityRole="button"
      onPress={() => {
        onClose();
        onPress();
      }}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
      testID="profile-panel-offer"
    >
      <View style={styles.disc}>
        <Briefcase color={obColors.sageInk} size={22} />
      </View>
      <View style={styles.words}>
        <Text style={styles.title}>{started ? label : OFFER_TITLE}</Text>
        {started ? null : <Text style={styles.line}>{OFFER_LINE}</Text>}
      </View>
      <ChevronRight color={obColors.sageInk} size={20} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    backgroundColor: obColors.sage,
    borderRadius: obRadius.card,
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: 64,
    padding: spacing.md,
  },
  pressed: { opacity: 0.7 },
  disc: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderRadius: obRadius.round,
    height: 40,
    justifyContent: 'center',
    width: 40,
  },
  words: { flex: 1 },
  title: { ...obType.bodyStrong, color: obColors.sageInk },
  line: { ...obType.meta, color: obColors.sageInk },
});
