/** What is said while the price of a booking isn't certain. */
export const WALLET_TERMS_CHANGED = 'Booking details changed';
export const WALLET_TERMS_CHECK = 'Check the booking price';
export const WALLET_TERMS_REVIEW = 'Booking updated. Review the details before you pay.';
export const WALLET_TERMS_REFRESH = 'Refresh booking';
export const WALLET_TERMS_REFRESH_BODY = 'Refresh to see the current price.';
export const WALLET_TERMS_REFRESHING = 'Getting the latest booking details.';
