import { SEEDED_ACCOUNTS } from './accounts';
import { idOf } from './ids';
import { HOUR_MS } from './manila';
import type { World } from './world';

type Told = [type: string, title: string, body: string, data?: Record<string, unknown>];

const aircon = { bookingId: idOf('booking', 'aircon') };
const cleaning = { bookingId: idOf('booking', 'cleaning 0') };

const TO_CUSTOMER: readonly Told[] = [
  [
    'booking_confirmed',
    'Your booking is confirmed',
    'Split type cleaning, by Villanueva Cooling.',
    aircon,
  ],
  ['new_message', 'Ramon sent a message', 'I will bring the long ladder.', aircon],
  [
    'team_invite',
    'Grace Alcantara invites you to her team',
    'You would take part in cleaning jobs around Cebu City. Open your invitations to see the role and to answer. You keep your own bookings.',
  ],
  ['payment', 'Payment received', 'We hold ₱1,200.00 until you confirm the job.', aircon],
  [
    'suki',
    'You earned points',
    'Your last cleaning gave you 720 points with Grace. Points can be used from 500 on, and they stay for a year after the last booking.',
  ],
  ['job_completed', 'Grace finished the job', 'Check the work and confirm it.', cleaning],
  ['provider_arrived', 'Grace has arrived', 'She is at your door.', cleaning],
  ['provider_en_route', 'Grace is on the way', 'She arrives in about 20 minutes.', cleaning],
  ['review_reply', 'Grace answered your review', 'Thank you! See you next time.', cleaning],
  ['refund_processed', '₱300.00 is in your wallet', 'For the hour that was not needed.'],
  ['area_launch', 'Dalvenora is now in Talisay City', 'Book cleaning, aircon and plumbing there.'],
  ['promo', 'A word about the holidays', 'Service Providers are busy in December. Book early.'],
];

const TO_PROVIDER: readonly Told[] = [
  ['booking_confirmed', 'Liza Ramos booked you', 'Split type cleaning in Kamputhaw.', aircon],
  ['customer_paid', 'Liza Ramos has paid', 'We hold the money until the job is done.', aircon],
  [
    'quality_standing',
    'You are in good standing',
    'Nine of ten jobs started on time in the last month.',
  ],
  ['payout', 'Payout sent', '₱4,350.00 is on its way to your GCash account.'],
  [
    'payout_security',
    'Your payout account was changed',
    'If this was not you, lock your payouts now.',
  ],
  [
    'nbi_expiring',
    'Your NBI clearance runs out soon',
    'Add the new one before it does, so that requests keep coming.',
  ],
  [
    'team_invite_declined',
    'Paolo declined your invitation',
    'He told us that he has found other work. You can invite somebody else at any time from your team page.',
  ],
  ['rating_received', 'A new review: 5 stars', '“Fast, clean and friendly.”'],
  ['provider_tier_changed', 'You are now Verified', 'You keep more of every job from today on.'],
];

const TO_STAFF: readonly Told[] = [
  ['team_invite', 'Grace Alcantara invites you to her team', 'You would join as a cleaner.'],
  ['team_member_approved', 'You are in the team', 'Villanueva Cooling can give you jobs now.'],
  [
    'support_update',
    'We answered your question',
    'Open the thread to read it.',
    { ticketId: idOf('support case', 'staff') },
  ],
];

/** What has been told before today's start: a notice every few hours, the latest first and still unread. */
export function seedNotices({ notices }: World): void {
  const tell = (accountId: string, told: readonly Told[], count: number) => {
    for (let number = 0; number < count; number += 1) {
      const [type, title, body, data] = told[number % told.length]!;
      notices.push({
        id: idOf('notice', accountId, String(number)),
        accountId,
        type,
        title,
        body,
        data: { type, ...data },
        isRead: number > 2,
        createdAt: new Date(Date.now() - (3 + number * 7) * HOUR_MS).toISOString(),
      });
    }
  };
  tell(SEEDED_ACCOUNTS.customer.id, TO_CUSTOMER, 108);
  tell(SEEDED_ACCOUNTS.provider.id, TO_PROVIDER, 54);
  tell(SEEDED_ACCOUNTS.staff.id, TO_STAFF, TO_STAFF.length);
}
