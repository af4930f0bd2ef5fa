/** What a phone's keyboard and its autofill are told of texts that many forms ask for. */
const asTyped = { autoCapitalize: 'none', autoCorrect: false } as const;
const name = { autoCapitalize: 'words', maxLength: 100 } as const;

export const FIRST_NAME = { ...name, autoComplete: 'given-name', label: 'First name' } as const;
export const LAST_NAME = { ...name, autoComplete: 'family-name', label: 'Last name' } as const;

export const EMAIL = {
  ...asTyped,
  autoComplete: 'email',
  keyboardType: 'email-address',
} as const;

export const PASSWORD = {
  ...asTyped,
  autoComplete: 'current-password',
  spellCheck: false,
} as const;

/** A mobile number or an email, as the name of an account. */
export const USERNAME = { ...asTyped, autoComplete: 'username', maxLength: 320 } as const;
