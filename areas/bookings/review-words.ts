const REVIEW_BEING_CHECKED = 'Thanks. Your review is being checked by our team before it shows.';

export const reviewThanks = (isFlagged: boolean | null | undefined): string =>
  isFlagged ? REVIEW_BEING_CHECKED : 'Thanks for your review.';
