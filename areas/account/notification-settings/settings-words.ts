import type { ClientConfig } from '@/hooks/useClientConfig';
import type { NotificationPreferences } from '@/services/notifications/notifications.service';

export type Persona = 'customer' | 'provider';

type Switches = {
  [Key in keyof NotificationPreferences]: NotificationPreferences[Key] extends boolean
    ? Key
    : never;
}[keyof NotificationPreferences];

type AlertRow = { key: Switches; label: string };

/** The kinds of alert that somebody can switch off, in their own words. */
export function alertRows(persona: Persona, hasSuki: boolean): AlertRow[] {
  if (persona === 'customer') {
    return [
      { key: 'bookingUpdates', label: 'Booking updates' },
      { key: 'providerActivity', label: 'Service Provider activity' },
      { key: 'paymentAlerts', label: 'Payment alerts' },
      { key: 'messages', label: 'Messages' },
      ...(hasSuki ? [{ key: 'sukiRewards' as const, label: 'Suki rewards' }] : []),
      { key: 'reminders', label: 'Booking reminders' },
      { key: 'system', label: 'System notices' },
    ];
  }
  return [
    { key: 'bookingUpdates', label: 'New requests and job updates' },
    { key: 'paymentAlerts', label: 'Payout and payment alerts' },
    { key: 'messages', label: 'Customer messages' },
    {
      key: 'sukiRewards',
      label: hasSuki ? 'Level, commission and Suki changes' : 'Level and commission changes',
    },
    { key: 'reminders', label: 'Job and follow-up reminders' },
    { key: 'system', label: 'System notices' },
  ];
}

export const PHONE_ALERTS_OFF_LINE: Readonly<Record<Persona, string>> = {
  customer: 'Phone alerts are not set up yet. Everything shows in Notifications.',
  provider: 'Phone alerts are not set up yet. New requests show only while the app is open.',
};

export const QUIET_HOURS_LINE: Readonly<Record<Persona, string>> = {
  customer: 'Urgent booking alerts still come through.',
  provider: 'Urgent booking alerts still come through. New requests are muted too.',
};

export const resolvePhoneAlertsAvailable = (config: ClientConfig): boolean =>
  config.phoneAlertsAvailable === true;
