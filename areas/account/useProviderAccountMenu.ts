import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';

import type { AccountMenuGroup, AccountMenuItem } from '@/areas/account/account-menu.types';
import { useProgramSwitches } from '@/areas/account/useProgramSwitches';
import {
  Award,
  Bell,
  Briefcase,
  Calendar,
  Camera,
  FileText,
  Heart,
  HelpCircle,
  IdCard,
  KeyRound,
  ListChecks,
  MapPin,
  Scale,
  Settings,
  Star,
  User,
  Users,
  Wallet,
  Wrench,
} from '@/components/icons';
import { Routes } from '@/constants/routes';
import { myProfileQuery } from '@/services/provider/provider-work.cache';
import type { ProviderSelf } from '@/services/provider/provider-self.types';
import { counted } from '@/utils/duration-format';

const useProviderProfileQuery = () => useQuery(myProfileQuery);

/** What a Service Provider's menus list, wherever they are drawn. */
export function useProviderAccountMenu() {
  const router = useRouter();
  const profileQuery = useProviderProfileQuery();
  const { sukiProgramEnabled } = useProgramSwitches();
  const groups = providerMenu(profileQuery.data, sukiProgramEnabled, (route) => router.push(route));
  return { groups, profileQuery };
}

function providerMenu(
  profile: ProviderSelf | undefined,
  hasSuki: boolean,
  open: (route: string) => void,
): AccountMenuGroup[] {
  const row = (
    label: string,
    icon: AccountMenuItem['icon'],
    route: string,
    more: Pick<AccountMenuItem, 'value' | 'testID'> = {},
  ): AccountMenuItem => ({ label, icon, onPress: () => open(route), ...more });
  const { PROVIDER } = Routes;

  return [
    {
      title: 'Your profile',
      items: [
        row('Readiness checklist', ListChecks, PROVIDER.READINESS, {
          testID: 'provider-readiness',
        }),
        row('Public profile', User, PROVIDER.PUBLIC_PROFILE),
        row('Services', Wrench, PROVIDER.SERVICES, { value: servicesValue(profile) }),
        row('Service area', MapPin, PROVIDER.SERVICE_AREA, {
          value: profile?.latitude === null ? 'Not set' : undefined,
        }),
        row('Portfolio', Camera, PROVIDER.PORTFOLIO, {
          value: profile?.portfolio ? counted(profile.portfolio.length, 'photo') : undefined,
        }),
        row('Certifications', Award, PROVIDER.CERTIFICATIONS, {
          value: profile?.certifications?.length.toString(),
        }),
        row('Documents', IdCard, PROVIDER.DOCUMENTS),
        row('Payout account', Wallet, PROVIDER.PAYOUT_SETTINGS),
        row('Reviews', Star, PROVIDER.REVIEWS),
      ],
    },
    {
      title: 'Work',
      items: [
        row('Availability', Calendar, PROVIDER.AVAILABILITY),
        row('Clients', Users, PROVIDER.CLIENTS),
        ...(hasSuki ? [row('Suki customers', Heart, PROVIDER.SUKI_CUSTOMERS)] : []),
        row('Follow-up reminders', Bell, PROVIDER.REMINDERS),
        row('Quote templates', FileText, PROVIDER.QUOTE_TEMPLATES),
        row('Team', Briefcase, PROVIDER.TEAM),
      ],
    },
    {
      title: 'Support',
      items: [row('Help', HelpCircle, PROVIDER.HELP), row('Disputes', Scale, PROVIDER.DISPUTES)],
    },
    {
      title: 'Account',
      items: [
        row('Notifications', Bell, PROVIDER.NOTIFICATIONS),
        row('Sign-in methods', KeyRound, Routes.AUTH.SIGN_IN_METHODS),
        row('Settings', Settings, PROVIDER.SETTINGS),
      ],
    },
  ];
}

function servicesValue(profile: ProviderSelf | undefined): string | undefined {
  const count = profile?.services?.length;
  return count === 0 ? 'None yet' : count?.toString();
}
