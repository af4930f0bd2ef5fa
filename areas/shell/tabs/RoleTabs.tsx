import { useNavigation, type NativeStackNavigationProp } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { useEffect, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { tabBadge } from '@/areas/shell/tabs/tab-badge';
import {
  feedbackButtonRoom,
  tabBarIcon,
  tabBarLabel,
  tabBarStyles,
} from '@/areas/shell/tabs/TabBarParts';
import { tabAccessibilityLabel, type ShellTab } from '@/areas/shell/tabs/useShellTabs';
import { obColors } from '@/components/theme/original-blue';
import { colors } from '@/components/theme/tokens';
import { useKeyboardShown } from '@/hooks/useKeyboardShown';
import { useTabBarHeight } from '@/hooks/useTabBarHeight';

type RoleTabsProps = {
  tabs: ShellTab[];
  /** The route file of the profile, a screen of the group without a button in the bar. */
  profile: string;
  /** Stands over the tabs. */
  children?: ReactNode;
};

/**
 * Whoever goes home from a pushed screen gets new tabs in its place. The old ones right under them would stay alive, one
 * more set each time, and the back button would lead from Home to Home.
 */
function useDropTabsBelow(): void {
  const navigation = useNavigation<NativeStackNavigationProp<Record<string, object | undefined>>>();
  useEffect(() => {
    const state = navigation.getState();
    const [below, top] = state.routes.slice(-2);
    if (!top || top.name !== below?.name) return;
    const routes = state.routes.filter((route) => route !== below);
    navigation.reset({ ...state, index: routes.length - 1, routes });
  }, [navigation]);
}

/** The bottom tab bar of a customer or a Service Provider, with its screens. */
export function RoleTabs({ tabs, profile, children }: RoleTabsProps) {
  const height = useTabBarHeight();
  const keyboardShown = useKeyboardShown();
  useDropTabsBelow();
  return (
    <View style={styles.container}>
      <Tabs
        screenOptions={{
          headerShown: false,
          tabBarActiveTintColor: colors.action,
          tabBarInactiveTintColor: colors.textTertiary,
          tabBarHideOnKeyboard: true,
          tabBarStyle: keyboardShown
            ? tabBarStyles.hiddenTabBar
            : [tabBarStyles.tabBar, { height }],
          tabBarLabel,
          tabBarBadgeStyle: [tabBarStyles.badge, tabBarStyles.navigatorBadge],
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
