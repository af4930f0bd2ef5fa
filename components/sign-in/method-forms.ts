import type { ComponentType } from 'react';

import { EmailSignInForm } from '@/components/EmailSignInForm';
import { PasswordSignInForm } from '@/components/PasswordSignInForm';
import { ProviderMarketCheck } from '@/components/ProviderMarketCheck';
import { PasswordProofFields } from '@/components/sign-in/PasswordProofFields';
import { SocialSignInSection } from '@/components/SocialSignInSection';
import type { AuthMethods } from '@/hooks/useAuthMethods';
import type { User } from '@/stores/auth.store';
import type { SignInMode } from '@/stores/phone-sign-in-flow.store';

type FormProps = {
  disabled?: boolean;
  onBusyChange: (busy: boolean) => void;
  publicService: string | null;
};

type MethodForms = {
  PasswordSignInForm: ComponentType<
    FormProps & {
      onSignedIn: (user: User, publicService: string | null) => void;
      forgotPassword?: () => void;
    }
  > | null;
  PasswordProofFields: ComponentType<
    FormProps & { intent: 'sign_up'; methods: AuthMethods }
  > | null;
  EmailSignInForm: ComponentType<FormProps & { mode: SignInMode; codeLength: number }> | null;
  SocialSignInSection: ComponentType<{
    social: AuthMethods['social'];
    supportEmail: string | null;
    divider: boolean;
    dividerPosition: 'before' | 'after';
    disabled: boolean;
    onBusyChange: (busy: boolean) => void;
  }> | null;
  ProviderMarketCheck: ComponentType<{
    onEligible: (place: { localityId: string; areaId: string; serviceSlug: string | null }) => void;
  }> | null;
};

/**
 * The forms that the sign-in screen shows beside its own phone code form. A way to sign in is offered only once its
 * form stands here in place of null.
 */
export const methodForms: MethodForms = {
  PasswordSignInForm,
  PasswordProofFields,
  EmailSignInForm,
  SocialSignInSection,
  ProviderMarketCheck,
};

/** What the service offers, less what this build has no form for. */
export function offeredMethods(methods: AuthMethods): AuthMethods {
  const hasPassword = methodForms.PasswordSignInForm && methodForms.PasswordProofFields;
  return {
    ...methods,
    email: methods.email && methodForms.EmailSignInForm !== null,
    password: hasPassword ? methods.password : null,
    social: methodForms.SocialSignInSection ? methods.social : { google: false, facebook: false },
  };
}
