import { useNavigation, useRoute, type NativeStackNavigationProp } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { useEffect, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { tabBadge } from '@/areas/shell/tabs/tab-badge';
import {
  feedbackButtonRoom,
  tabBarIcon,
  tabBarLabel,
  tabBarStyles,
  useTabBadgeStyle,
} from '@/areas/shell/tabs/TabBarParts';
import { tabAccessibilityLabel, type ShellTab } from '@/areas/shell/tabs/tabs';
import { useSideOfScreens } from '@/areas/shell/tabs/useSideOfScreens';
import { ScreenReads } from '@/components/ScreenReads';
import { obColors } from '@/components/theme/original-blue';
import { colors } from '@/components/theme/tokens';
import { useKeyboardShown } from '@/hooks/useKeyboardShown';
import { useTabBarHeight } from '@/hooks/useTabBarHeight';
import { useAuthStore } from '@/services/session/auth.store';

/** The group of routes. */
const CUSTOMER_TABS = '(tabs)';

type RootNavigation = NativeStackNavigationProp<Record<string, object | undefined>>;

type RootState = ReturnType<RootNavigation['getState']>;

type RoleTabsProps = {
  tabs: ShellTab[];
  /** The route file of the profile, a screen of the group without a button in the bar. */
  profile: string;
  /** Stands over the tabs. */
  children?: ReactNode;
};

/** A notice may open the tabs over a page of the other side, where something may be half written. */
function areOverOtherSide({ routes }: RootState, key: string): boolean {
  const at = routes.findIndex((route) => route.key === key);
  const pagesOfOther = routes[at]?.name === CUSTOMER_TABS ? 'provider' : 'customer';
  return routes[at - 1]?.name === pagesOfOther;
}

/**
 * Nothing else lies behind the tabs: no sign-in, no page for visitors, no screen of another account. Only customers who have
 * applied, and look around among a Service Provider's tabs, find their own again on the way back.
 */
function useNothingBehind(): void {
  const navigation = useNavigation<RootNavigation>();
  const { key } = useRoute();
  const isCustomer = useAuthStore((auth) => auth.user?.role === 'customer');
  useEffect(() => {
    const state = navigation.getState();
    const first = state.routes.findIndex(
      (route) => route.key === key || (isCustomer && route.name === CUSTOMER_TABS),
    );
    if (first <= 0 || areOverOtherSide(state, key)) return;
    const routes = state.routes.slice(first);
    navigation.reset({ ...state, index: routes.length - 1, routes });
  }, [navigation, key, isCustomer]);
}

/** The side that the tabs belong to is in use while they are in front. */
function useSideOfTabs(): void {
  const navigation = useNavigation<RootNavigation>();
  const { key, name } = useRoute();
  useSideOfScreens(name === CUSTOMER_TABS ? 'customer' : 'provider', () =>
    areOverOtherSide(navigation.getState(), key),
  );
}

/** The bottom tab bar of a customer or a Service Provider, with its screens. */
export function RoleTabs({ tabs, profile, children }: RoleTabsProps) {
  const height = useTabBarHeight();
  const keyboardShown = useKeyboardShown();
  const badgeStyle = useTabBadgeStyle();
  useNothingBehind();
  useSideOfTabs();
  return (
    <View style={styles.container}>
      <Tabs
        screenLayout={({ children }) => <ScreenReads>{children}</ScreenReads>}
        screenOptions={{
          headerShown: false,
          tabBarActiveTintColor: colors.action,
          tabBarInactiveTintColor: colors.textTertiary,
          tabBarHideOnKeyboard: true,
          tabBarStyle: keyboardShown
            ? tabBarStyles.hiddenTabBar
            : [tabBarStyles.tabBar, { height }],
          tabBarLabel,
          tabBarBadgeStyle: [badgeStyle, tabBarStyles.navigatorBadge],
          sceneStyle: {
            backgroundColor: obColors.surface,
            paddingBottom: keyboardShown ? 0 : feedbackButtonRoom(),
          },
        }}
      >
        {tabs.map((tab) => (
          <Tabs.Screen
            key={tab.name}
            name={tab.name}
            options={{
              title: tab.label,
              tabBarIcon: tabBarIcon(tab.icon),
              tabBarBadge: tabBadge(tab.count),
              tabBarAccessibilityLabel: tabAccessibilityLabel(tab),
            }}
          />
        ))}
        <Tabs.Screen name={profile} options={{ title: 'Profile', href: null }} />
      </Tabs>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ container: { flex: 1 } });
