import { View, type StyleProp, type ViewStyle } from 'react-native';

import { Chip } from '@/components/Chip';
import { Check } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type CheckChipProps = {
  label: string;
  isChosen: boolean;
  onPress: () => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  checkTestID?: string;
};

/** One of several to choose from, with a check when it is chosen. */
export function CheckChip({
  label,
  isChosen,
  onPress,
  disabled,
  style,
  checkTestID,
}: CheckChipProps) {
  return (
    <Chip
      appearance="original-blue"
      disabled={disabled}
      icon={
        isChosen ? (
          <View aria-hidden testID={checkTestID}>
            <Check color={obColors.action} size={16} />
          </View>
        ) : undefined
      }
      isChosen={isChosen}
      label={label}
      onPress={onPress}
      paddingHorizontal={spacing.md}
      role="radio"
      style={style}
    />
  );
}
