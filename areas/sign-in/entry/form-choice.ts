import type { SignInMode } from '@/areas/sign-in/entry/phone-sign-in-flow.store';
import type { AuthMethods } from '@/areas/sign-in/useAuthMethods';

/** What the person picked on the sign-in screen, as far as they picked anything. */
export type FormChoice = {
  form: 'code' | 'password' | null;
  phonePreferred: boolean;
  tab: 'phone' | 'email' | null;
};

export type ShownForm =
  | 'password-sign-in'
  | 'password-sign-up'
  | 'email-code'
  | 'phone-code'
  /** The person asked for a way that the service has switched off. */
  | 'email-missing'
  | 'phone-missing'
  | null;

/** The choice that leaves a form where it is, whatever the methods turn out to be. */
export function choiceOf(shown: ShownForm): Partial<FormChoice> {
  if (shown === 'password-sign-in' || shown === 'password-sign-up') return { form: 'password' };
  if (shown === 'email-code') return { form: 'code', phonePreferred: false };
  return shown === 'phone-code' ? { form: 'code', phonePreferred: true } : {};
}

type FormSelection = {
  shown: ShownForm;
  /** The code forms have the place, not the password ones. */
  isCodeMode: boolean;
  hasMainForm: boolean;
  activeTab: 'password' | 'phone' | 'email';
  hasChannelChoice: boolean;
  passwordOn: boolean;
  passwordResetOn: boolean;
  socialOn: boolean;
};

/** Which form the sign-in screen shows, out of what the service offers and what the person picked. */
export function selectForm(
  mode: SignInMode,
  methods: AuthMethods,
  choice: FormChoice,
  hasInvite: boolean,
): FormSelection {
  const isReady = methods.status === 'ready';
  const { email, phone, channels, social } = methods;
  const password = isReady ? methods.password : null;
  const passwordOn = password !== null;
  const passwordResetOn =
    password !== null &&
    (password.reset.phone || password.reset.email || password.reset.testNumbers);

  const shown = ((): ShownForm => {
    if (mode === 'login' && passwordOn) {
      if (choice.form === 'password' || (choice.form === null && !hasInvite))
        return 'password-sign-in';
    }
    if (mode === 'register' && passwordResetOn && choice.form !== 'code') return 'password-sign-up';
    if (methods.status === 'loading') return null;
    if (!email && choice.tab === 'email') return 'email-missing';
    if (!phone && choice.tab === 'phone') return 'phone-missing';
    if (email && !(choice.phonePreferred && phone)) return 'email-code';
    return phone ? 'phone-code' : null;
  })();

  const isPassword = shown === 'password-sign-in' || shown === 'password-sign-up';
  const isPhone = shown === 'phone-code' || shown === 'phone-missing';
  return {
    shown,
    isCodeMode: !isPassword,
    hasMainForm: isPassword || shown === 'email-code' || shown === 'phone-code',
    activeTab: isPassword ? 'password' : isPhone ? 'phone' : 'email',
    hasChannelChoice: shown === 'phone-code' && channels.sms && channels.whatsapp,
    passwordOn,
    passwordResetOn,
    socialOn: isReady && (social.google || social.facebook),
  };
}
