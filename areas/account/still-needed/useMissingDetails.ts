import { useEffect, useRef, useState } from 'react';

import { STILL_NEEDED_WORDS } from '@/areas/account/still-needed/words';
import { confirmContact } from '@/areas/sign-in/confirm-contact';
import {
  CONTACT_CHANGE_MESSAGES,
  contactChangeErrorMessage,
} from '@/areas/sign-in/contact-change-copy';
import { useIsMounted } from '@/hooks/useIsMounted';
import {
  HOUSE_STREET_MIN_CHARS,
  saveHouseStreet,
  saveNames,
  type AccountRequirement,
} from '@/services/account/account-requirements.service';
import { getErrorMessage } from '@/services/http/error-message';
import { isLostAnswer } from '@/services/http/lost-answer';
import { useAuthStore } from '@/services/session/auth.store';
import { phoneCodeSettings } from '@/services/sign-in/phone-code-settings';
import { getSignInDetails, requestContactCode } from '@/services/sign-in/sign-in-details.service';
import { barePHPhone, validatePHPhone } from '@/utils/ph-phone';

type MissingDetails = {
  missing: readonly AccountRequirement[];
  bookingId?: string;
  onDone: () => void;
};

/** What one showing of the sheet asks for, and how it is saved. */
export function useMissingDetails({ missing, bookingId, onDone }: MissingDetails) {
  const user = useAuthStore((state) => state.user);
  const asks = {
    firstName: missing.includes('first_name'),
    lastName: missing.includes('last_name'),
    mobile: missing.includes('confirmed_mobile') || missing.includes('confirmed_contact'),
    house: missing.includes('house_street') && Boolean(bookingId),
    password: missing.includes('password'),
  };

  const [firstName, setFirstName] = useState(() => user?.firstName?.trim() ?? '');
  const [lastName, setLastName] = useState(() => user?.lastName?.trim() ?? '');
  const [mobile, setMobile] = useState('');
  const [sentTo, setSentTo] = useState<string | null>(null);
  const [code, setCode] = useState('');
  const [isConfirmed, setIsConfirmed] = useState(false);
  const [houseStreet, setHouseStreet] = useState('');
  const [error, setError] = useState('');
  const [isBusy, setIsBusy] = useState(false);
  const [codeLength] = useState(() => phoneCodeSettings().length);
  /** Set at once: two taps may come before the buttons are drawn as off. */
  const isRunning = useRef(false);
  const isMounted = useIsMounted();

  const asksMobile = asks.mobile;
  useEffect(() => {
    if (!asksMobile) return;
    getSignInDetails().then(
      ({ phone, unconfirmedPhone }) => {
        // What was typed meanwhile counts more.
        if (phone === null && unconfirmedPhone) setMobile((typed) => typed || unconfirmedPhone);
      },
      () => {},
    );
  }, [asksMobile]);

  const run = async (work: () => Promise<void>) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    setError('');
    await work();
    isRunning.current = false;
    setIsBusy(false);
  };

  const sendCode = () =>
    run(async () => {
      if (!validatePHPhone(mobile.trim())) return setError(CONTACT_CHANGE_MESSAGES.phoneFormat);
      try {
        setSentTo(await requestContactCode('phone', barePHPhone(mobile), true));
        setCode('');
      } catch (failure) {
        setError(contactChangeErrorMessage(failure, CONTACT_CHANGE_MESSAGES.sendFailed));
      }
    });

  const confirmCode = () =>
    run(async () => {
      if (!sentTo || code.length < codeLength) return;
      try {
        await confirmContact({ kind: 'phone', value: sentTo, confirmOnly: true }, code);
        setIsConfirmed(true);
      } catch (failure) {
        setError(contactChangeErrorMessage(failure, CONTACT_CHANGE_MESSAGES.codeFailed));
        // Nobody has judged the code yet.
        if (isLostAnswer(failure)) return;
      }
      setCode('');
    });

  const problem = (): string | null => {
    if ((asks.firstName && !firstName.trim()) || (asks.lastName && !lastName.trim()))
      return STILL_NEEDED_WORDS.nameMissing;
    if (asks.house && houseStreet.trim().length < HOUSE_STREET_MIN_CHARS)
      return STILL_NEEDED_WORDS.houseStreetShort;
    return asks.mobile && !isConfirmed ? STILL_NEEDED_WORDS.mobileFirst : null;
  };

  const save = () =>
    run(async () => {
      const found = problem();
      if (found) return setError(found);
      try {
        const names = {
          ...(asks.firstName ? { firstName: firstName.trim() } : {}),
          ...(asks.lastName ? { lastName: lastName.trim() } : {}),
        };
        if (Object.keys(names).length > 0) await saveNames(names);
        if (asks.house && bookingId) await saveHouseStreet(bookingId, houseStreet.trim());
      } catch (failure) {
        return setError(getErrorMessage(failure, STILL_NEEDED_WORDS.saveFailed));
      }
      // Whoever said "Not now" meanwhile doesn't want the request sent or the money taken.
      if (isMounted()) onDone();
    });

  return {
    asks,
    firstName,
    setFirstName,
    lastName,
    setLastName,
    houseStreet,
    setHouseStreet,
    mobile,
    setMobile,
    sentTo,
    code,
    setCode,
    codeLength,
    isConfirmed,
    error,
    isBusy,
    sendCode,
    confirmCode,
    save,
  };
}
