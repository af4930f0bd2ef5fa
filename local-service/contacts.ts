import { Refusal } from './routes';

/** A Philippine mobile number in whatever form it was typed, as "+639…"; null when it is none. */
function mobileNumber(text: string): string | null {
  const digits = /^(?:\+?63|0)?(9\d{9})$/.exec(text.replace(/[\s()-]/g, ''))?.[1];
  return digits ? `+63${digits}` : null;
}

export function emailAddress(text: string): string | null {
  const trimmed = text.trim().toLowerCase();
  return /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(trimmed) ? trimmed : null;
}

export function needPhone(text: string): string {
  const phone = mobileNumber(text);
  if (!phone) throw new Refusal(400, 'phone_invalid', 'Enter a Philippine mobile number.');
  return phone;
}

export function needEmail(text: string): string {
  const email = emailAddress(text);
  if (!email) throw new Refusal(400, 'email_invalid', 'Enter an email address.');
  return email;
}

/** A mobile number or an e-mail address, in the form that accounts keep. */
export function needContact(text: string): { kind: 'phone' | 'email'; contact: string } {
  return text.includes('@')
    ? { kind: 'email', contact: needEmail(text) }
    : { kind: 'phone', contact: needPhone(text) };
}
