export const ADDRESS_PICKER_WORDS = {
  addressHint: 'Barangay, city and province',
  streetHint: 'Street, building or landmark',
  confirm: 'Confirm address',
  confirmHint: 'This only sets the address.',
  searchAddresses: 'Search addresses',
  searchAttribution: 'Address suggestions from Google Maps.',
  exactPin: 'Set the pin on the exact place.',
  previewStatus: {
    searching: 'Finding addresses…',
    choosing: 'Getting the address…',
    empty: 'No address found. Type the address and set its pin.',
    failed: 'Address search is unavailable. Type the address and set its pin.',
    changed: 'Address search changed. Try Search again.',
  },
} as const;
