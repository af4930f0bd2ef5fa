import { selectForm, type FormChoice } from '@/areas/sign-in/entry/form-choice';
import type { AuthMethods } from '@/areas/sign-in/useAuthMethods';

const password = {
  minLength: 8,
  maxLength: 64,
  rules: [],
  reset: { phone: true, email: false, testNumbers: false },
};
const all: AuthMethods = {
  status: 'ready',
  autoRetrying: false,
  phone: true,
  email: true,
  channels: { sms: true, whatsapp: false },
  social: { google: false, facebook: false },
  supportEmail: null,
  password,
  smsRestrictedToTestNumbers: false,
  codeLength: 6,
  validForMs: 300_000,
  resendCooldownMs: 30_000,
  retry: () => {},
};
const unpicked: FormChoice = { form: null, phonePreferred: false, tab: null };

type Case = {
  mode?: 'login' | 'register';
  methods?: Partial<AuthMethods>;
  choice?: Partial<FormChoice>;
  invite?: boolean;
  shown: ReturnType<typeof selectForm>['shown'];
};

test.each<[string, Case]>([
  ['the password first', { shown: 'password-sign-in' }],
  ['with an invite, a code first', { invite: true, shown: 'email-code' }],
  [
    'with an invite, the password when asked for',
    { invite: true, choice: { form: 'password' }, shown: 'password-sign-in' },
  ],
  [
    'the phone when preferred',
    { choice: { form: 'code', phonePreferred: true }, shown: 'phone-code' },
  ],
  [
    'the phone when nothing else is on',
    { methods: { password: null, email: false }, shown: 'phone-code' },
  ],
  [
    'a switched-off e-mail code, when asked for',
    { methods: { email: false }, choice: { form: 'code', tab: 'email' }, shown: 'email-missing' },
  ],
  [
    'a switched-off phone code, when asked for',
    {
      methods: { phone: false },
      choice: { form: 'code', phonePreferred: true, tab: 'phone' },
      shown: 'phone-missing',
    },
  ],
  ['a new account with a password', { mode: 'register', shown: 'password-sign-up' }],
  [
    'a new account without password reset',
    {
      mode: 'register',
      methods: {
        password: { ...password, reset: { phone: false, email: false, testNumbers: false } },
      },
      shown: 'email-code',
    },
  ],
  ['nothing while the settings load', { methods: { status: 'loading' }, shown: null }],
  [
    'no password while the service is away',
    { methods: { status: 'unavailable' }, shown: 'email-code' },
  ],
])('%s', (_name, { mode = 'login', methods, choice, invite = false, shown }) => {
  expect(selectForm(mode, { ...all, ...methods }, { ...unpicked, ...choice }, invite).shown).toBe(
    shown,
  );
});
