import type { ComponentType } from 'react';
import { ScrollView, Text, View } from 'react-native';

import * as icons from '@/components/icons';
import { colors } from '@/components/theme/tokens';

const OWN = [
  'MotorcycleIcon',
  'BroomIcon',
  'PipesIcon',
  'AirconWindowIcon',
  'TyreIcon',
  'PressureWasherIcon',
];
const ALL = Object.entries(icons) as [string, ComponentType<{ size?: number; color?: string }>][];

export default function Icons() {
  return (
    <ScrollView
      contentContainerStyle={{ flexDirection: 'row', flexWrap: 'wrap', padding: 16, gap: 16 }}
    >
      {ALL.filter(([name]) => OWN.includes(name)).map(([name, Icon]) => (
        <View key={name} style={{ flexDirection: 'row', gap: 12, alignItems: 'flex-end' }}>
          <Icon size={96} />
          <Icon size={40} color={colors.action} />
          <Icon />
        </View>
      ))}
      <icons.CheckCheck accessibilityLabel="Read" color={colors.action} size={16} />
      {ALL.filter(([name]) => !OWN.includes(name)).map(([name, Icon]) => (
        <View key={name} style={{ width: 76, alignItems: 'center' }}>
          <Icon size={24} color={colors.text} />
          <Text style={{ fontSize: 9 }}>{name}</Text>
        </View>
      ))}
    </ScrollView>
  );
}
