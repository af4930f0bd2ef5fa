import { View } from 'react-native';

import { Chip, type ChipProps } from '@/components/Chip';
import { Check } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';

type CheckChipProps = Omit<ChipProps, 'appearance' | 'icon'> & { checkTestID?: string };

/** A chip with a check while it is chosen. */
export const CheckChip = ({ checkTestID, ...chip }: CheckChipProps) => (
  <Chip
    appearance="original-blue"
    icon={
      chip.isChosen ? (
        <View aria-hidden testID={checkTestID}>
          <Check color={obColors.action} size={16} />
        </View>
      ) : null
    }
    {...chip}
  />
);
