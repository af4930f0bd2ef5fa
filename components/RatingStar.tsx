import { Star } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { RATING_STAR_EDGE } from '@/utils/rating';

/** The star of every rating; words in its colour take `obColors.star` too. */
export const RatingStar = ({ size }: { size: number }) => (
  <Star color={obColors.star} fill={obColors.star} size={size} strokeWidth={RATING_STAR_EDGE} />
);
