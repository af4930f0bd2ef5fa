/** What a service costs, in centavos: a fixed price, by the hour, by the piece, or only by quote. */
export type Price =
  | { kind: 'fixed'; amount: number }
  | { kind: 'hourly'; amount: number; mostHours: number }
  | { kind: 'per_unit'; amount: number; unit: string }
  | { kind: 'quote' };

/**
 * One "- " line of `TABLE` after parsing. The fields follow the order of the columns, and the
 * parser assigns them by position, so a column added or moved in the table has to be added or
 * moved in the destructuring below as well. Nothing here points back to the category; a service is
 * known to belong to one only by standing in its `services`.
 */
interface ServiceSeed {
  /**
   * Unique within its category, not across the catalogue: 'brake-service' stands under both
   * car-mechanic, at 1200 pesos, and motorcycle-mechanic, at 350. A lookup by this slug alone
   * can't tell the two apart, so it needs the category's slug too.
   */
  slug: string;
  /**
   * `seedRepeats` in repeats.ts compares a booking's service name with 'Regular home cleaning'
   * word for word, which is also a name in this table. Look there before rewording that one, since
   * a text that no longer matches leaves the seed without a cleaning and it then adds no plans at
   * all.
   */
  name: string;
  /**
   * Already parsed and in centavos, although the table is written in pesos. Read `kind` before the
   * other fields: a quote has no `amount`, and only an hourly price has `mostHours`.
   */
  price: Price;
  /**
   * A usual length, not a limit, and from 20 for a fan cleaning to 960 for custom cabinets. It is
   * not the whole of what the price buys either: 'Daily walks' has 45 minutes for one walk, while
   * its 900 pesos cover five. For an hourly service it stands apart from the cap in the price:
   * regular cleaning usually takes 180 minutes, 3 hours, and may take up to 8.
   */
  minutes: number;
  /**
   * The last column, free text. Commas, full stops and hyphens are fine in it, but a bar with a
   * space on both sides would start a sixth part, and the parser drops what comes after the fifth.
   */
  scope: string;
}

/**
 * One block of `TABLE`: a head line, a line of search words and its services. The objects are
 * built once, when the module is first imported, and importers share them, so a change made to one
 * at run time is seen by the others. Copy before changing.
 */
interface CategorySeed {
  /**
   * Lives apart from the group keys, even where the words are the same: the category 'cleaning' is
   * in the group 'cleaning', but so are 'laundry' and 'pest-control', which have slugs of their
   * own. Don't use one in place of the other.
   */
  slug: string;
  /**
   * The full name, which can differ from the label: 'Generator and Water Pump Repair' is labelled
   * 'Water pump', and 'Gardening and Landscaping' is 'Gardening'. Where the two are the same, the
   * table still writes both, because the columns are read by position and leaving one out would
   * shift the group and the description.
   */
  name: string;
  /** What customers read. */
  label: string;
  /**
   * A key of `GROUPS`, not its heading: 'repairs' and not 'Home repairs'. The type is a plain
   * string, so neither the compiler nor the parser notices a misspelt key; it shows only when a
   * lookup in `GROUPS` gives undefined.
   */
  group: string;
  /**
   * The fifth and last part of the head line. As with a service's scope, a spaced bar inside the
   * sentence would cut it short without an error.
   */
  about: string;
  /** Further words that find it, Filipino and Cebuano ones among them. */
  words: string;
  /**
   * In the order of the table, since the parser neither sorts nor filters. Each category here has
   * at least one service, and some have just one, such as 'printer-repair'.
   */
  services: ServiceSeed[];
}

/**
 * The keys are what the fourth column of a category's head line holds, so renaming one means
 * changing each head line that uses it. The headings on the right can be reworded freely, as
 * nothing in the parsing reads them. A new group needs its key here before a category can be shown
 * under a heading.
 */
export const GROUPS: Record<string, string> = {
  repairs: 'Home repairs',
  cleaning: 'Cleaning',
  appliances: 'Appliances and gadgets',
  vehicles: 'Vehicles',
  outdoor: 'Moving and outdoors',
  life: 'Pets, lessons and events',
};

// A category: slug | name | what customers read | group | description; its search words on the next line.
// A service: slug | name | price in pesos | usual minutes | what it covers.
const TABLE = `
aircon | Aircon Services | Aircon | appliances | Cleaning, repair and installation for window and split units.
  air conditioner airconditioning linis aircon lamig palamig freon bugnaw
  - aircon-clean-window | Window type cleaning | 600 | 60 | Filter, coil, blower and drain cleaned with a pressure washer. Up to 1.5 HP.
  - aircon-clean-split | Split type cleaning | 1200 | 90 | Indoor and outdoor unit cleaned, drain line flushed, cooling checked.
  - aircon-repair | Aircon repair | quote | 90 | Finding the fault and the repair. Parts and refrigerant are quoted before work starts.
  - aircon-install | Aircon installation | quote | 240 | Mounting, copper tubing up to 10 feet and a test run.
  - aircon-check-up | Aircon check-up | 350 | 45 | Cooling, current draw and drain checked, with a written finding.

cleaning | Home Cleaning | Cleaning | cleaning | Regular, deep and move-out cleaning for homes, condos and offices.
  linis bahay maglilinis kasambahay limpyo balay house cleaner maid
  - regular-cleaning | Regular home cleaning | 180 an hour, 8 at most | 180 | Sweeping, mopping, dusting, kitchen and bathroom. Bring-your-own or our cleaning supplies.
  - deep-cleaning | Deep cleaning | 2500 | 300 | Inside cabinets, grout, window tracks and behind appliances. Up to 40 square metres.
  - move-cleaning | Move-in or move-out cleaning | 2800 | 300 | An empty unit cleaned from ceiling to floor, ready for handover.
  - post-construction | Post-construction cleaning | quote | 480 | Cement dust, paint spots and stickers removed after a renovation.
  - office-cleaning | Office cleaning | 200 an hour, 8 at most | 180 | Desks, floors, pantry and comfort rooms, outside office hours when you like.

plumbing | Plumbing | Plumbing | repairs | Leaks, clogs, faucets, toilets and water lines.
  tubero tubo barado lababo gripo inidoro tagas tulo pipe leak clog
  - faucet-repair | Faucet repair | 450 | 45 | Washer or cartridge replaced, or a new faucet that you provide fitted.
  - pipe-repair | Pipe leak repair | quote | 90 | Exposed PVC, PPR or GI lines. Concealed leaks are quoted after a look.
  - toilet-repair | Toilet repair | 550 | 60 | Flush fittings, seals and running water. Parts quoted first.
  - declogging | Drain declogging | 900 | 60 | Sink, floor drain or toilet cleared with a snake.
  - septic-tank | Septic tank siphoning | quote | 180 | Tanker siphoning for houses and small buildings.
  - water-heater | Water heater installation | 950 | 90 | Single-point heater mounted, connected and tested.

electrical | Electrical | Electrical | repairs | Outlets, lights, breakers and wiring by people who know the code.
  elektrisyan kuryente ilaw saksakan kable suga electrician wiring brownout
  - outlet-repair | Outlet or switch repair | 400 | 45 | One outlet or switch repaired or replaced and tested.
  - lighting-install | Light installation | 250 a light | 60 | Ceiling lights, downlights or LED strips fitted to existing wiring.
  - breaker-repair | Breaker repair | quote | 90 | Finding why a breaker trips, and the repair.
  - ceiling-fan-install | Ceiling fan installation | 700 | 90 | Mounting on an existing junction box, balancing and test.
  - rewiring | House rewiring | quote | 480 | New circuits, grounding and panel upgrades, with a plan first.

electric-fan-repair | Electric Fan Repair | Electric Fan Repair | appliances | Stand, wall and ceiling fans that hum, wobble or stopped.
  bentilador elektrikpan electric fan motor ayaw umikot
  - fan-motor-repair | Fan motor repair | 300 | 45 | Bushing, capacitor or motor cleaned or replaced.
  - fan-cleaning | Fan cleaning | 100 a fan | 20 | Blades and grille washed, shaft oiled.

roofing | Roofing | Roofing | repairs | Leaks, gutters and new roof sheets.
  bubong atop yero alulod tulo roof leak gutter
  - roof-leak-repair | Roof leak repair | quote | 180 | Finding the leak, sealing, and replacing screws or flashing.
  - gutter-cleaning | Gutter cleaning | 1200 | 120 | Leaves and mud removed, downspouts flushed. Up to 20 metres.
  - roof-repainting | Roof repainting | quote | 480 | Rust treatment, primer and two coats of roof paint.

refrigerator-repair | Refrigerator Repair | Refrigerator Repair | appliances | Fridges and freezers that are warm, leak or are noisy.
  ref pridyider freezer hindi lumalamig refrigerator fridge
  - cooling-diagnosis | Cooling diagnosis | 450 | 60 | Compressor, fan, thermostat and door seal checked, with a written finding.
  - ref-repair | Refrigerator repair | quote | 120 | Parts, refrigerant and labour quoted before work starts.

pest-control | Pest Control | Pest Control | cleaning | Termites, cockroaches, ants, mosquitoes and rats.
  peste ipis anay daga langgam lamok hulmigas ilaga termite cockroach rat
  - general-pest-control | General pest control | 1800 | 90 | Cockroaches, ants and mosquitoes. Up to 60 square metres, with a 30-day return visit.
  - termite-control | Termite control | quote | 240 | Inspection, soil treatment or baiting, with a warranty in writing.
  - rodent-control | Rodent control | quote | 120 | Bait stations, traps and closing of entry points.

carpentry | Carpentry and Handyman | Carpentry | repairs | Doors, cabinets, shelves and small repairs.
  karpintero panday pinto aparador kabinet handyman kahoy wood door cabinet
  - door-repair | Door repair | 650 | 90 | Hinges, locks and doors that stick.
  - cabinet-making | Custom cabinets | quote | 960 | Measured, built and installed. Marine plywood or laminated board.
  - shelf-install | Shelf installation | 250 a shelf | 45 | Shelves that you provide, mounted level on any wall.

painting | Painting | Painting | repairs | Rooms, ceilings, gates and whole houses.
  pintura pintor pagpipintura paint wall
  - interior-painting | Interior painting | 120 a square metre | 480 | Surface repair, primer and two coats. Paint not included.
  - exterior-painting | Exterior painting | quote | 960 | Scaffolding, cleaning, sealer and weatherproof paint.

washing-machine-repair | Washing Machine Repair | Washing Machine Repair | appliances | Top load, front load and twin tub.
  washing machine labahan ayaw mag spin washer dryer
  - spin-repair | Spin repair | quote | 90 | Belt, clutch, brake or motor. Parts quoted first.
  - washer-cleaning | Washing machine cleaning | 850 | 90 | Drum taken out and washed free of scum and mould.

appliance-repair | Appliance Repair | Appliance Repair | appliances | Microwaves, rice cookers, stoves and other household appliances.
  microwave oven rice cooker kalan sira appliance gas stove
  - microwave-repair | Microwave repair | quote | 60 | Not heating, sparking or dead. Parts quoted first.
  - stove-repair | Gas stove repair | 450 | 60 | Burners cleaned, igniter and hose checked for leaks.

generator-pump-repair | Generator and Water Pump Repair | Water pump | repairs | Water pumps, pressure tanks and generators.
  bomba tubig poso generator water pump pressure tank
  - water-pump-repair | Water pump repair | quote | 120 | Loss of pressure, leaks or a motor that won’t start.
  - generator-service | Generator service | 1500 | 120 | Oil, filters and spark plug changed, and a load test.

masonry-tiling | Masonry and Tiling | Masonry and Tiling | repairs | Tiles, concrete, plaster and hollow blocks.
  mason tiles semento palitada hollow blocks tile setter
  - tiling | Tiling | 350 a square metre | 480 | Floor or wall tiles laid and grouted. Tiles not included.
  - concrete-repair | Concrete repair | quote | 240 | Cracks, steps and small slabs.

laundry | Laundry | Laundry | cleaning | Wash, dry, fold and ironing, picked up and brought back.
  labada laba labandera plantsa laundromat wash fold iron
  - wash-dry-fold | Wash, dry and fold | 45 a kilo | 180 | Detergent and fabric conditioner included. 5 kilos or more. Back the next day.
  - ironing | Ironing | 25 a piece | 180 | Shirts, uniforms and dresses.
  - comforter-wash | Comforter washing | 220 a piece | 180 | Comforters, blankets and curtains, washed on their own. Back the next day.

sofa-mattress-cleaning | Sofa and Mattress Cleaning | Sofa and Mattress Cleaning | cleaning | Shampoo and extraction for sofas, mattresses and car seats.
  kutson sopa upuan shampoo mattress couch
  - sofa-cleaning | Sofa cleaning | 350 a seat | 120 | Vacuum, shampoo, extraction. Dry in about 6 hours.
  - mattress-cleaning | Mattress cleaning | 950 | 90 | Both sides, dust mites and stains. Queen size or smaller.

welding | Welding | Welding | repairs | Gates, grilles, railings and steel repairs.
  welder hinang bakal rehas steel grille
  - metal-fabrication | Metal fabrication | quote | 960 | Gates, grilles and railings measured, built and installed.
  - weld-repair | Welding repair | 800 | 90 | Broken hinges, brackets and frames welded on site.

tv-repair | TV Repair | TV Repair | appliances | LED and smart TVs of any brand.
  telebisyon television screen walang larawan led smart tv
  - screen-picture-diagnosis | Picture diagnosis | 400 | 60 | Black screen, lines or no backlight found and quoted.
  - tv-sound-repair | TV sound repair | quote | 60 | Speakers, board or settings.

help-moving | Moving Help | Moving | outdoor | Lipat bahay with a truck, carriers and packing.
  lipat bahay balhin hakot truck lipat gamit movers
  - house-moving | House moving | quote | 360 | Truck, driver and two helpers. Priced by distance and floors.
  - packing | Packing and unpacking | 250 an hour, 8 at most | 180 | Boxes, tape and bubble wrap included.
  - carrying-help | Carrying help | 200 an hour, 8 at most | 120 | Two people for heavy things, up or down the stairs.

landscaping | Gardening and Landscaping | Gardening | outdoor | Grass cutting, pruning and new gardens.
  hardin hardinero damo tabas gapas garden grass lawn halaman
  - grass-cutting | Grass cutting | 700 | 120 | Up to 100 square metres, cuttings bagged.
  - tree-pruning | Tree pruning | quote | 180 | Branches cut safely and hauled away.
  - garden-design | Garden design | quote | 480 | Plan, soil, plants and planting.

cctv-smart-home | CCTV and Smart Home | CCTV and Smart Home | appliances | Cameras, doorbells, locks and home networks.
  camera cctv wifi smart lock doorbell security
  - camera-installation | Camera installation | 900 a camera | 120 | Mounting, cabling up to 15 metres and set-up on your phone.
  - wifi-setup | Wi-Fi set-up | 600 | 60 | Router placed and secured, dead spots found.

furniture-assembly | Furniture Assembly | Furniture Assembly | repairs | Flat-pack furniture built right the first time.
  muwebles assemble aparador kama mesa ikea cabinet bed
  - storage-assembly | Wardrobe or cabinet assembly | 700 | 120 | One wardrobe or cabinet, fixed to the wall when you like.
  - bed-assembly | Bed assembly | 500 | 90 | Any size, old bed taken apart too.

pressure-washing | Pressure Washing | Pressure Washing | cleaning | Driveways, walls and patios freed of moss and mud.
  pressure washer lumot garahe driveway patio
  - driveway-washing | Driveway or patio washing | 25 a square metre | 120 | Moss, mud and tyre marks. Needs a tap nearby.
  - wall-washing | Wall washing | quote | 180 | Outside walls and fences, up to two storeys.

tv-wall-mounting | TV Wall Mounting | TV Wall Mounting | appliances | A level TV on any wall, cables tidy.
  tv bracket kabit mount television
  - tv-mounting | TV mounting | 750 | 60 | Up to 65 inches, on concrete or drywall. Bracket not included.

bicycle-repair | Bicycle Repair | Bicycle Repair | vehicles | Gears, brakes, wheels and full tune-ups.
  bisikleta kadena gulong bike
  - bicycle-gears | Gears and chain | 350 | 60 | Derailleurs adjusted, chain cleaned or replaced.
  - bicycle-tune-up | Full tune-up | 800 | 120 | Brakes, gears, wheels and bearings.

car-mechanic | Car Mechanic | Car Mechanic | vehicles | Service and repairs at your home or on the road.
  mekaniko kotse sasakyan makina preno change oil battery
  - oil-change | Oil change | 800 | 60 | Labour, drain and filter change. Oil and filter quoted by engine.
  - brake-service | Brake service | 1200 | 120 | Pads or shoes changed, discs checked, fluid topped up.
  - car-diagnosis | Engine diagnosis | 700 | 60 | Scanner reading and a written finding.

car-wash | Car Wash | Car Wash | vehicles | Wash and detailing where you are parked.
  hugas kotse motor detailing carwash
  - basic-car-wash | Car wash | 250 | 45 | Body wash, tyre black and vacuum. Sedan or hatchback.
  - interior-detailing | Interior detailing | 2500 | 240 | Seats, carpets, ceiling and panels shampooed.
  - motorcycle-wash | Motorcycle wash | 120 | 30 | Degreased, washed and chain oiled.
  - bicycle-wash | Bicycle wash | 100 | 30 | Frame and drivetrain cleaned.

carpet-curtain-cleaning | Carpet and Curtain Cleaning | Carpet and Curtain Cleaning | cleaning | Carpets shampooed, curtains taken down, washed and hung again.
  kurtina karpet alpombra carpet curtain
  - curtain-cleaning | Curtain cleaning | 180 a panel | 240 | Taken down, washed, pressed and hung again the next day.
  - carpet-cleaning | Carpet cleaning | 60 a square metre | 120 | Vacuum, shampoo and extraction.

catering-helpers | Catering Helpers | Catering Helpers | life | Cooks, servers and kitchen help for your party.
  kusinero waiter handaan fiesta katabang kusina catering server cook
  - kitchen-help | Kitchen help | 150 an hour, 10 at most | 300 | Preparing, cooking and washing up.
  - servers | Servers | 160 an hour, 8 at most | 300 | In uniform, from set-up to the last plate.

computer-services | Computer Services | Computer Services | appliances | Slow laptops, viruses, upgrades and lost files.
  laptop kompyuter pc reformat virus windows computer
  - computer-software | Software set-up | 600 | 120 | Reformat, Windows and drivers. Your files are copied first.
  - laptop-repair | Laptop repair | quote | 120 | Screen, keyboard, battery or board.

disinfection | Disinfection | Disinfection | cleaning | Misting and surface disinfection for homes and offices.
  disinfect sanitize misting virus
  - home-disinfection | Home disinfection | 1500 | 60 | Misting with a registered disinfectant. Up to 80 square metres.
  - workplace-disinfection | Workplace disinfection | quote | 120 | After office hours, with a certificate.

dog-walking | Dog Walking | Dog Walking | life | Walks in your neighbourhood, once or every day.
  aso iro lakad dog walk
  - single-walk | Single walk | 200 | 45 | One dog, 45 minutes, with photos on the way.
  - regular-walks | Daily walks | 900 | 45 | Five weekday walks.

event-cleaning | Event Cleaning | Event Cleaning | cleaning | Before, during and after your event.
  party linis event cleaner
  - after-party-cleaning | After-party cleaning | 1800 | 240 | Rubbish, floors, tables and dishes, also late at night.

event-setup | Event Set-up | Event Set-up | life | Tents, tables, lights and sound.
  tolda tent mesa upuan sound system birthday kasal party
  - tent-setup | Tent set-up | 1500 | 120 | One 3 by 6 metre tent, put up and taken down.
  - table-setup | Tables and chairs | 25 a seat | 90 | Delivered, dressed and collected.

fence-gate-repair | Fence and Gate Repair | Fence and Gate Repair | repairs | Gates that sag, stick or won’t lock.
  tarangkahan bakod ganghaan gate fence koral
  - gate-repair | Gate repair | quote | 120 | Hinges, rollers, locks and motors.
  - fence-repair | Fence repair | quote | 240 | Wire, wood, steel or hollow blocks.

junk-removal | Junk Removal | Junk Removal | outdoor | Old furniture, appliances and debris hauled away.
  basura hakot kalat junk rubbish debris
  - appliance-removal | Old appliance removal | 400 a piece | 45 | Carried down and brought to a recycler.
  - debris-hauling | Debris hauling | quote | 120 | Sacks of rubble or garden waste, by the truck.

motorcycle-mechanic | Motorcycle Mechanic | Motorcycle Mechanic | vehicles | Scooters and motorcycles serviced at your gate.
  motor mekaniko scooter single preno motorcycle
  - brake-service | Motorcycle brakes | 350 | 60 | Pads or shoes changed and adjusted.
  - motorcycle-tune-up | Tune-up and change oil | 450 | 60 | Oil, plug, air filter, CVT or chain.

music-lessons | Music Lessons | Music Lessons | life | Guitar, piano, ukulele and voice at home.
  gitara piano kanta musika guitar voice
  - guitar | Guitar lessons | 400 an hour, 2 at most | 60 | Beginners and up, any age.
  - piano | Piano lessons | 500 an hour, 2 at most | 60 | On your own piano or keyboard.

pet-grooming | Pet Grooming | Pet Grooming | life | Bath, haircut and nails at home, without the stress of a salon.
  aso pusa ligo gupit grooming dog cat
  - full-grooming | Full grooming | 650 | 90 | Bath, blow-dry, haircut, ears and nails. Small or medium dog.
  - nail-trimming | Nail trimming | 150 | 20 | Dogs and cats.

pet-sitting | Pet Sitting | Pet Sitting | life | Someone kind who feeds and plays while you are away.
  bantay aso pusa iring pet sitter
  - cat-sitting | Cat sitting | 300 | 45 | Food, litter and play, with photos.
  - dog-sitting | Dog sitting | 600 | 480 | A day at your home.

phone-gadget-repair | Phone and Gadget Repair | Phone and Gadget Repair | appliances | Screens, batteries and charging ports.
  cellphone selpon basag lcd iphone android tablet
  - screen-replacement | Screen replacement | quote | 60 | Original or quality replacement, quoted by model.
  - charging-port-repair | Charging port repair | 700 | 60 | Cleaned or replaced.

photography | Photography | Photography | life | Portraits, birthdays, baptisms and products.
  litrato retratista binyag kasal photographer photo
  - family-portraits | Family portraits | 3500 | 120 | Two hours and 30 edited photos.
  - event-photography | Event photography | 1500 an hour, 10 at most | 240 | All photos edited within a week.

pool-cleaning | Pool Cleaning | Pool Cleaning | outdoor | Clear water all year.
  swimming pool algae languyan
  - pool-service | Pool cleaning | 1500 | 120 | Vacuum, brushing, skimming and a water test.
  - water-treatment | Green water treatment | quote | 240 | Shock treatment and filter service.

printer-repair | Printer Repair | Printer Repair | appliances | Paper jams, faded prints and error lights.
  printer ink paper jam epson canon
  - printer-paper-feed | Paper feed repair | 500 | 60 | Rollers cleaned or replaced, jams cleared.

towing | Towing | Towing | vehicles | When the car or motorcycle can’t go on.
  hila tow truck nasiraan
  - car-towing | Car towing | quote | 90 | Flatbed, priced by distance.
  - motorcycle-towing | Motorcycle towing | 900 | 60 | Within 10 kilometres.

tutoring | Tutoring | Tutoring | life | Grade school to college, at home.
  turo guro tutor math english aralin
  - math | Math tutoring | 300 an hour, 3 at most | 60 | Grade 1 to senior high.
  - reading | Reading and English | 280 an hour, 3 at most | 60 | Reading, writing and homework.

tyre-vulcanizing | Tyre and Vulcanizing | Tyre and Vulcanizing | vehicles | Flat tyres patched where you stopped.
  gulong ligid flat vulcanizing tire patch
  - tyre-puncture | Puncture repair | 200 | 30 | Car or motorcycle, patch or plug.
  - tyre-change | Tyre change | 250 a tyre | 30 | Your spare or a new tyre fitted and balanced.
`;

/**
 * Tells the four kinds apart by the wording of the price column, the most particular form first,
 * with a fixed price as what remains. That last step takes in unknown wordings too: '180 an hour'
 * without its ', 8 at most' matches neither pattern and comes out as a fixed price of 18000
 * centavos. A new way of writing a price therefore needs its own test before the final return, or
 * it will pass as fixed without any error.
 */
function priceOf(text: string): Price {
  // Must come before the number is read, because the word has no digits and `parseInt` would give
  // NaN. The comparison is exact, so 'Quote' or 'by quote' would not be caught here and would end
  // as a fixed price with NaN as its amount.
  if (text === 'quote') return { kind: 'quote' };
  // `parseInt` reads the digits at the start and stops at the first other character, which lets
  // one line serve all priced forms: '180 an hour, 8 at most' gives 180, so 18000 centavos. For
  // the same reason pesos must be whole and written without a separator: '1,200' would be read as
  // 1 and become 100 centavos, and '99.50' would lose its 50.
  const amount = parseInt(text, 10) * 100;
  // The cap is part of the pattern and `$` ties it to the end of the text, so further words after
  // 'at most' would stop the match. Without a match `exec` returns null, and `?.` turns that into
  // undefined for the test below.
  const hours = / an hour, (\d+) at most$/.exec(text)?.[1];
  // From '400 an hour, 2 at most' comes { kind: 'hourly', amount: 40000, mostHours: 2 }. The
  // captured digits are still text, hence `Number`; the type wants a number to compare and
  // multiply with.
  if (hours) return { kind: 'hourly', amount, mostHours: Number(hours) };
  // Takes everything after ' a ' as the unit, so one of several words stays whole: '120 a square
  // metre' gives 'square metre'. The space after the 'a' matters, as it keeps ' an hour' and ' at
  // most' from matching. The unit is kept in the singular, as the table writes it.
  const unit = / a (.+)$/.exec(text)?.[1];
  // '250 a light' becomes 25000 centavos per 'light', and a bare '600' becomes a fixed 60000. A
  // fixed price carries no unit, so a limit such as 'Up to 1.5 HP' can be told only in the
  // service's scope.
  return unit ? { kind: 'per_unit', amount, unit } : { kind: 'fixed', amount };
}

/** The categories, the most asked for first. */
export const CATEGORIES: CategorySeed[] = TABLE.trim()
  .split('\n\n')
  .map((block) => {
    // Lines count by position: head, search words, then services. The outer `trim` matters for
    // this, because the template opens with a line break that would otherwise make an empty head
    // for aircon and push its real head into the words. Blocks must be parted by one truly empty
    // line; with spaces on it two categories would run together, and the second head would be read
    // as a service. A category also can't leave out its words line, or its first service would be
    // taken for it. Trimming each line removes the indentation that the table uses for reading
    // only.
    const [head = '', words = '', ...services] = block.split('\n').map((line) => line.trim());
    // The separator is a bar with its spaces, so 'plumbing | Plumbing | Plumbing | repairs |
    // Leaks, clogs, …' gives the slug 'plumbing', the same name and label, the group 'repairs' and
    // the description with its commas intact. The defaults satisfy the type checker and let a
    // short line through without an error, so a forgotten column shows up as wrong data, not as a
    // failed start.
    const [slug = '', name = '', label = '', group = '', about = ''] = head.split(' | ');
    return {
      slug,
      name,
      label,
      group,
      about,
      words,
      services: services.map((line) => {
        // `slice(2)` cuts the '- ' by position and leaves the hyphens inside the slug alone: '-
        // pipe-repair | …' starts with 'pipe-repair'. It relies on the trimming above, since with
        // the indentation still there it would remove two spaces and keep the dash. A service
        // written without its dash would lose the first two letters of its slug.
        const [id = '', title = '', price = '', minutes = '', scope = ''] = line
          .slice(2)
          .split(' | ');
        // Here the columns get their final types. The line for regular cleaning ends as the slug
        // 'regular-cleaning', an hourly price of 18000 centavos with 8 hours at most, and 180
        // minutes. `Number` is stricter than the `parseInt` used for prices: '90 min' would become
        // NaN, not 90, so the minutes column must hold digits alone.
        return { slug: id, name: title, price: priceOf(price), minutes: Number(minutes), scope };
      }),
    };
  });
