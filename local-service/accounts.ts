import { DEFAULT_SETTINGS } from './settings';

export type Role = 'customer' | 'provider' | 'provider_staff';

interface SeededAccount {
  /** What the account is for, in a few words. */
  label: string;
  id: string;
  role: Role;
  firstName: string | null;
  lastName: string | null;
  phone: string;
  email: string;
  password: string;
  /** For people who are more than their role says. */
  profiles?: readonly ('customer' | 'provider')[];
}

/** The code that every seeded account signs in with, unless the settings name another. */
export const SIGN_IN_CODE = DEFAULT_SETTINGS.signInCode;

/** The accounts of a fresh start. `npm start` prints them; tests sign in with them. */
export const SEEDED_ACCOUNTS = {
  customer: {
    label: 'Customer',
    id: 'a0000000-0000-4000-8000-000000000001',
    role: 'customer',
    firstName: 'Liza',
    lastName: 'Ramos',
    phone: '+639170000001',
    email: 'liza@example.com',
    password: 'mango-tree-7',
  },
  provider: {
    label: 'Service Provider',
    id: 'a0000000-0000-4000-8000-000000000002',
    role: 'provider',
    firstName: 'Ramon',
    lastName: 'Villanueva',
    phone: '+639170000002',
    email: 'ramon@example.com',
    password: 'mango-tree-7',
  },
  staff: {
    label: 'Team member',
    id: 'a0000000-0000-4000-8000-000000000003',
    role: 'provider_staff',
    firstName: 'Joel',
    lastName: 'Bautista',
    phone: '+639170000003',
    email: 'joel@example.com',
    password: 'mango-tree-7',
  },
  nameless: {
    label: 'Customer without a name',
    id: 'a0000000-0000-4000-8000-000000000004',
    role: 'customer',
    firstName: null,
    lastName: null,
    phone: '+639170000004',
    email: 'new@example.com',
    password: 'mango-tree-7',
  },
  both: {
    label: 'Customer and Service Provider',
    id: 'a0000000-0000-4000-8000-000000000006',
    role: 'provider',
    firstName: 'Rosalie',
    lastName: 'Ybañez',
    phone: '+639170000006',
    email: 'rosalie@example.com',
    password: 'mango-tree-7',
    profiles: ['customer', 'provider'],
  },
  sharedTest: {
    label: 'Shared test account',
    id: 'a0000000-0000-4000-8000-000000000005',
    role: 'customer',
    firstName: 'Test',
    lastName: 'Customer',
    phone: '+639170000005',
    email: 'shared@example.com',
    password: 'mango-tree-7',
  },
} as const satisfies Record<string, SeededAccount>;

/** Numbers and addresses that bring out the other roads of signing in. Any other new number makes a new account. */
export const SPECIAL_CONTACTS = {
  /** Asks for the captcha first (any token passes). */
  wantsCaptchaPhone: '+639170000428',
  wantsCaptchaEmail: 'captcha@example.com',
  /** Has no WhatsApp: a code goes out by text only. */
  notOnWhatsAppPhone: '+639170000404',
  /** Is locked out after too many attempts. */
  lockedOutPhone: '+639170000429',
  lockedOutEmail: 'locked@example.com',
} as const;
