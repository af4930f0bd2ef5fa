import { useWindowDimensions } from 'react-native';

import { phoneGutter } from '@/components/theme/original-blue';

/** The room at the sides of a page, the same as in the header band above it. */
export const usePhoneGutter = (): number => phoneGutter(useWindowDimensions().width);
