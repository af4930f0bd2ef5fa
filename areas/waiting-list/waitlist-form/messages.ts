export const WAITLIST_MESSAGES = {
  noContact: 'Please add your mobile number or email so we can reach you.',
  badPhone: 'Please enter a mobile number like +63 917 123 4567.',
  badEmail: 'Please enter a valid email.',
  noConsent: 'Please tick the box so we can keep your details.',
  noName: 'Please enter your name.',
  noProvince: 'Please choose your province.',
  noCity: 'Please choose your city or municipality.',
  noTrade: 'Please pick at least one trade.',
  badYears: 'Please enter years from 0 to 60.',
  draftCannotJoin: 'You can join once this wording is approved.',
  sendFailed: "We couldn't add you to the list. Please try again.",
  areaOpen: 'Good news! Dalvenora is already open here.',
} as const;
