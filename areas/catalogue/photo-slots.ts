/** The pictures that the app carries with it: one for each service, and a few for single screens. */

interface PhotoSlot {
  id: string;
  /** A placeholder is borrowed until the slot has a picture of its own. */
  status: 'real' | 'placeholder';
  /** Whether the picture was reviewed and found at home in the Philippines. */
  filipinoFit: 'fits' | 'needs-review';
  /** Below `assets/`. */
  file: string;
  /** What the picture shows. */
  alt: string;
  /** The catalogue's services that it pictures. */
  serviceSlugs?: readonly string[];
  /** The point that stays in view when the picture is cut; its middle where absent. */
  position?: { left: `${number}%`; top: `${number}%` };
}

type ServiceRow = [name: string, slugs: string, fit: PhotoSlot['filipinoFit'], alt: string];

// prettier-ignore
const SERVICES: readonly ServiceRow[] = [
  ['aircon', 'aircon aircon-services air-conditioning', 'fits', 'An air conditioner on the wall blows cool air into a room.'],
  ['cleaning', 'cleaning', 'fits', 'A bucket of soapy water, a mop and a spray bottle stand on a clean floor.'],
  ['plumbing', 'plumbing', 'needs-review', 'Water drips from a kitchen faucet into the sink.'],
  ['electrical', 'electrical', 'fits', 'A light bulb glows above a wall outlet with its plug.'],
  ['electric-fan-repair', 'electric-fan-repair', 'fits', 'A stand fan with its guard and blades stands in a room.'],
  ['roofing', 'roofing', 'fits', 'A ladder leans on a house with a new roof.'],
  ['refrigerator-repair', 'refrigerator-repair', 'fits', 'A two-door refrigerator stands in a kitchen beside a stool.'],
  ['pest-control', 'pest-control pest', 'fits', 'A cockroach is caught inside a no-entry sign.'],
  ['carpentry', 'carpentry handyman', 'needs-review', 'A hand saw cuts through a wooden plank.'],
  ['painting', 'painting', 'needs-review', 'A roller leaves a fresh stripe of blue paint on a wall.'],
  ['washing-machine-repair', 'washing-machine-repair', 'fits', 'A front-load washing machine turns with its drum full.'],
  ['appliance-repair', 'appliance-repair appliance', 'fits', 'A microwave oven and a cooker stand on a counter.'],
  ['water-pump', 'generator-pump-repair', 'fits', 'A water pump with its pressure tank feeds a pipe.'],
  ['masonry-tiling', 'masonry-tiling', 'needs-review', 'A trowel lays the bricks of a new wall.'],
  ['laundry', 'laundry', 'fits', 'Clean shirts hang on a clothes line over a laundry basket.'],
  ['sofa-mattress-cleaning', 'sofa-mattress-cleaning', 'needs-review', 'A nozzle leaves a clean stripe on a blue sofa.'],
  ['welding', 'welding', 'needs-review', 'Sparks fly from a welding torch in front of a welding mask.'],
  ['tv-repair', 'tv-repair', 'needs-review', 'A television with a broken picture waits for a screwdriver.'],
  ['help-moving', 'help-moving moving', 'needs-review', 'A truck loaded with boxes is ready for a move.'],
  ['landscaping', 'landscaping', 'needs-review', 'A watering can waters the plants of a small garden.'],
  ['cctv-smart-home', 'cctv-smart-home', 'needs-review', 'A security camera watches over a house.'],
  ['furniture-assembly', 'furniture-assembly', 'needs-review', 'A shelf is put together with a screwdriver.'],
  ['pressure-washing', 'pressure-washing', 'needs-review', 'A pressure washer sprays a wall clean.'],
  ['tv-wall-mounting', 'tv-wall-mounting', 'fits', 'A television hangs level on the wall above a cabinet.'],
  ['bicycle-repair', 'bicycle-repair', 'needs-review', 'A bicycle stands ready to ride.'],
  ['car-mechanic', 'car-mechanic', 'needs-review', 'A car stands with its hood open beside a toolbox.'],
  ['car-wash', 'car-wash', 'fits', 'Soap foam covers a car beside a bucket and a sponge.'],
  ['carpet-curtain-cleaning', 'carpet-curtain-cleaning', 'fits', 'Clean curtains frame a window above a carpet.'],
  ['catering-helpers', 'catering-helpers', 'needs-review', 'A silver cover keeps a dish warm on a party table.'],
  ['computer-services', 'computer-services', 'needs-review', 'A laptop on a desk shows a progress ring.'],
  ['disinfection', 'disinfection', 'fits', 'A shield with a check mark keeps germs away.'],
  ['dog-walking', 'dog-walking', 'needs-review', 'A dog on a leash goes for a walk.'],
  ['event-cleaning', 'event-cleaning', 'needs-review', 'A broom sweeps up confetti under party balloons.'],
  ['event-setup', 'event-setup', 'fits', 'Fiesta flags hang above a party tent with a table.'],
  ['fence-gate-repair', 'fence-gate-repair', 'fits', 'A steel gate stands between two posts.'],
  ['junk-removal', 'junk-removal', 'needs-review', 'An old chair and boxes stick out of a full rubbish bin.'],
  ['motorcycle-mechanic', 'motorcycle-mechanic', 'needs-review', 'A motorcycle stands ready for its service.'],
  ['music-lessons', 'music-lessons', 'needs-review', 'A guitar stands among musical notes.'],
  ['pet-grooming', 'pet-grooming', 'needs-review', 'A dog takes a bath in a tub full of foam.'],
  ['pet-sitting', 'pet-sitting', 'needs-review', 'A cat sits on a cushion beside its bowl.'],
  ['phone-gadget-repair', 'phone-gadget-repair', 'fits', 'A phone with a cracked screen lies beside a screwdriver.'],
  ['photography', 'photography', 'needs-review', 'A camera with a large lens stands on a tripod.'],
  ['pool-cleaning', 'pool-cleaning', 'needs-review', 'A net skims leaves from a clear blue pool.'],
  ['printer-repair', 'printer-repair', 'needs-review', 'A printer gives out a printed page.'],
  ['towing', 'towing', 'fits', 'A tow truck lifts a small car by its front wheels.'],
  ['tutoring', 'tutoring', 'needs-review', 'An open book lies before a stack of books with a graduation cap.'],
  ['tyre-vulcanizing', 'tyre-vulcanizing', 'needs-review', 'A hand pump fills a patched tyre with air.'],
];

const SERVICE_SLOTS = SERVICES.map(([name, slugs, filipinoFit, alt]): PhotoSlot => ({
  id: `service.${name}`,
  status: 'real',
  filipinoFit,
  file: `service-photos/${name}.jpg`,
  alt,
  serviceSlugs: slugs.split(' '),
}));

const borrowed = (id: string, file: string, alt: string, left: number, top: number): PhotoSlot => ({
  id,
  status: 'placeholder',
  filipinoFit: 'needs-review',
  file,
  alt,
  position: { left: `${left}%`, top: `${top}%` },
});

const COUNTER = 'photo-slots/home-care-counter.jpg';
const TABLE = 'photo-slots/home-care-table.jpg';
const ANY = 'service.any';
const ANY_SECOND = 'service.any-second';

export const PHOTO_SLOTS: readonly PhotoSlot[] = [
  ...SERVICE_SLOTS,
  borrowed(ANY, COUNTER, 'A toolbox stands open on the counter of a home.', 45, 45),
  borrowed(ANY_SECOND, TABLE, 'A checklist and a cup lie on a table by the window.', 50, 55),
  borrowed(
    'home.story-card',
    'service-photos/pressure-washing.jpg',
    'A pressure washer sprays a wall clean.',
    53,
    45,
  ),
  borrowed('bookings.empty', TABLE, 'A checklist and a cup lie on a table by the window.', 50, 55),
];

const slotsById = new Map(PHOTO_SLOTS.map((slot) => [slot.id, slot]));
const slotsByService = new Map(
  PHOTO_SLOTS.flatMap((slot) => (slot.serviceSlugs ?? []).map((slug) => [slug, slot] as const)),
);

export function photoSlot(id: string): PhotoSlot {
  const slot = slotsById.get(id);
  if (!slot) throw new Error(`Unknown photo slot "${id}"`);
  return slot;
}

const serviceSlotFor = (slug: string | null | undefined): PhotoSlot =>
  slotsByService.get(slug ?? '') ?? photoSlot(ANY);

export const serviceSlotIdFor = (slug: string | null | undefined): string =>
  serviceSlotFor(slug).id;

/** Whether a service's slot has a picture made for it, rather than one borrowed from another service. */
export function slotTakenForItsFile({ id, file, serviceSlugs }: PhotoSlot): boolean {
  if (!id.startsWith('service.') || !serviceSlugs?.length) return false;
  const name = id.slice('service.'.length);
  const base = file.replace(/^.*\//, '').replace(/\.[a-z0-9]+$/i, '');
  return (
    name === base ||
    name.startsWith(`${base}-`) ||
    name.endsWith(`-${base}`) ||
    base.startsWith(`${name}-`)
  );
}

/**
 * Deals out the pictures of one screen, so that services repeat a picture only when the two general ones have run out.
 * Those that would repeat it closest by are served first.
 */
export function distinctServiceSlots(slugs: readonly (string | null | undefined)[]): string[] {
  const wanted = slugs.map((slug, position) => ({ slot: serviceSlotFor(slug), position }));
  // Those that a picture was made for have it before those that borrow it.
  const owners = wanted.filter(({ slot }) => slotTakenForItsFile(slot));
  const holders = new Map<string, number>();
  for (const { slot, position } of [...owners, ...wanted])
    if (!holders.has(slot.file)) holders.set(slot.file, position);

  const distance = ({ slot, position }: (typeof wanted)[number]) =>
    Math.abs(position - (holders.get(slot.file) ?? position));
  const repeats = wanted
    .filter((one) => distance(one) > 0)
    .sort((one, other) => distance(one) - distance(other));
  const free = [ANY, ANY_SECOND].filter((id) => !holders.has(photoSlot(id).file));

  const slots = wanted.map(({ slot }) => slot.id);
  free.forEach((id, index) => {
    const repeat = repeats[index];
    if (repeat) slots[repeat.position] = id;
  });
  return slots;
}
