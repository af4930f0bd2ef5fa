import { SEEDED_ACCOUNTS } from './accounts';
import { begunAt, type BookingRecord, fullName, giveTo } from './bookings';
import { servicesOf } from './catalogue';
import { distanceKm, idOf } from './ids';
import { manilaDay, manilaTime } from './manila';
import { seedPayments } from './wallet';
import type { World } from './world';

// The service, its price in centavos and what was asked for; the latest first, two weeks apart.
const CLEANINGS: readonly [slug: string, total: number, words: string][] = [
  ['regular-cleaning', 72_000, 'The whole flat, with the windows.'],
  ['deep-cleaning', 250_000, 'Two bedrooms and the kitchen.'],
  ['move-cleaning', 280_000, 'We get the keys on Friday.'],
  ['regular-cleaning', 54_000, 'Kitchen and bathroom first, please.'],
];

/** What the seeded customer did before: cleanings with the same Service Provider, and an aircon job tomorrow. */
export function seedHistory(world: World): void {
  const account = world.accounts.get(SEEDED_ACCOUNTS.customer.id);
  const address = world.addresses.find((item) => item.accountId === account?.id && item.isDefault);
  if (!account || !address) return;

  const add = (
    key: string,
    slug: string,
    providerName: string,
    days: number,
    more: Partial<BookingRecord>,
  ) => {
    const service = servicesOf(world.catalogue).find((item) => item.slug === slug);
    const provider = world.providers.find((item) => item.personName === providerName);
    if (!service || !provider) return;
    const { latitude, longitude } = address;
    const day = manilaDay(days);
    const booking: BookingRecord = {
      ...begunAt(manilaTime(manilaDay(Math.min(days, 0) - 2), 10)),
      id: idOf('booking', key),
      status: 'paid',
      bookingType: 'quote_based',
      customerId: account.id,
      customerName: fullName(account),
      categoryId: service.categoryId,
      categoryName: service.categoryName,
      subcategoryId: service.id,
      serviceName: service.name,
      description: '',
      address: address.fullAddress,
      barangay: address.barangay,
      city: address.city,
      province: address.province,
      latitude,
      longitude,
      distanceKm: latitude && longitude ? distanceKm(provider, { latitude, longitude }) : null,
      scheduledAt: manilaTime(day, 9),
      scheduledWindow: 'morning',
      preferredDate: day,
      preferredWindow: 'morning',
      paymentMethod: 'wallet',
      paymentIntentId: idOf('payment', key),
      escrowStatus: 'held',
      sukiDiscount: 0,
      serviceFee: 0,
      ...more,
      servicePrice: more.totalAmount,
    };
    giveTo(booking, provider);
    world.bookings.set(booking.id, booking);
  };

  CLEANINGS.forEach(([slug, totalAmount, description], number) => {
    const days = -7 - number * 14;
    add(`cleaning ${number}`, slug, 'Grace Alcantara', days, {
      status: 'paid_out',
      description,
      totalAmount,
      escrowStatus: 'released',
      completedAt: manilaTime(manilaDay(days), 14),
      confirmedAt: manilaTime(manilaDay(days), 18),
    });
  });
  add('aircon', 'aircon-clean-split', 'Ramon Villanueva', 1, {
    description: 'The bedroom unit drips and smells.',
    intakeAnswers: { units: 1, type: 'Split', working: true },
    totalAmount: 120_000,
  });
  const latestFirst = [...world.bookings.values()].sort((one, other) =>
    other.createdAt.localeCompare(one.createdAt),
  );
  seedPayments(world, latestFirst);
}
