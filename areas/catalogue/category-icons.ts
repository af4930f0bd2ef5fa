import {
  AirconWindowIcon,
  Armchair,
  Bike,
  BrickWall,
  BroomIcon,
  Bug,
  Camera,
  Car,
  CarFront,
  Cat,
  Cctv,
  ChefHat,
  Dog,
  Drill,
  Fence,
  Flame,
  Fuel,
  GraduationCap,
  Hammer,
  House,
  Laptop,
  Layers,
  Microwave,
  MonitorUp,
  MotorcycleIcon,
  Music,
  Package,
  PaintRoller,
  PartyPopper,
  PawPrint,
  PipesIcon,
  PlugZap,
  PressureWasherIcon,
  Printer,
  Refrigerator,
  ShieldCheck,
  Shirt,
  Smartphone,
  Sofa,
  Tent,
  Trash2,
  Trees,
  Truck,
  Tv,
  TyreIcon,
  WashingMachine,
  Waves,
  Wrench,
  type IconComponent,
} from '@/components/icons';
import { entryOf } from '@/utils/code-words';

/** For a category that nothing is known about. */
const FALLBACK_CATEGORY_ICON: IconComponent = Wrench;

/** By the category's slug. */
const CATEGORY_ICONS: Readonly<Record<string, IconComponent>> = {
  aircon: AirconWindowIcon,
  'aircon-services': AirconWindowIcon,
  'air-conditioning': AirconWindowIcon,
  cleaning: BroomIcon,
  plumbing: PipesIcon,
  electrical: PlugZap,
  carpentry: Hammer,
  handyman: Hammer,
  painting: PaintRoller,
  pest: Bug,
  'pest-control': Bug,
  appliance: Microwave,
  'appliance-repair': Microwave,
  roofing: House,
  landscaping: Trees,
  'general-maintenance': Drill,
  moving: Truck,
  towing: Truck,
  cctv: Cctv,
  'cctv-smart-home': Cctv,
  laundry: Shirt,
  refrigerator: Refrigerator,
  'refrigerator-repair': Refrigerator,
  'washing-machine': WashingMachine,
  'washing-machine-repair': WashingMachine,
  tv: Tv,
  'tv-repair': Tv,
  television: Tv,
  computer: Laptop,
  'computer-service': Laptop,
  'computer-services': Laptop,
  'computer-repair': Laptop,
  laptop: Laptop,
  'car-mechanic': Car,
  'motorcycle-mechanic': MotorcycleIcon,
  'bicycle-repair': Bike,
  'car-wash': CarFront,
  'phone-gadget-repair': Smartphone,
  'pet-grooming': PawPrint,
  welding: Flame,
  'tyre-vulcanizing': TyreIcon,
  'sofa-mattress-cleaning': Sofa,
  'carpet-curtain-cleaning': Layers,
  'pressure-washing': PressureWasherIcon,
  disinfection: ShieldCheck,
  'event-cleaning': PartyPopper,
  'printer-repair': Printer,
  'generator-pump-repair': Fuel,
  'masonry-tiling': BrickWall,
  'fence-gate-repair': Fence,
  'pool-cleaning': Waves,
  'help-moving': Package,
  'junk-removal': Trash2,
  'furniture-assembly': Armchair,
  'tv-wall-mounting': MonitorUp,
  'dog-walking': Dog,
  'pet-sitting': Cat,
  tutoring: GraduationCap,
  'music-lessons': Music,
  'event-setup': Tent,
  photography: Camera,
  'catering-helpers': ChefHat,
};

/** Looked for anywhere in a slug or name; the first that is found decides. */
const KEYWORDS: readonly [keyword: string, icon: IconComponent][] = [
  ['aircon', AirconWindowIcon],
  ['air-con', AirconWindowIcon],
  ['clean', BroomIcon],
  ['plumb', PipesIcon],
  ['electric', PlugZap],
  ['carpent', Hammer],
  ['handyman', Hammer],
  ['paint', PaintRoller],
  ['pest', Bug],
  ['appliance', Microwave],
  ['roof', House],
  ['landscap', Trees],
  ['maintenance', Drill],
  ['moving', Truck],
  ['cctv', Cctv],
  ['laundry', Shirt],
  ['washing-machine', WashingMachine],
  ['refrigerator', Refrigerator],
  ['television', Tv],
  ['computer', Laptop],
  ['laptop', Laptop],
  ['motorcycle', MotorcycleIcon],
  ['bicycle', Bike],
  ['car-wash', CarFront],
  ['mechanic', Car],
  ['tyre', TyreIcon],
  ['vulcaniz', TyreIcon],
  ['pressure', PressureWasherIcon],
  ['gadget', Smartphone],
  ['phone-repair', Smartphone],
  ['groom', PawPrint],
  ['weld', Flame],
];

/** Too short to be looked for inside other words. */
const WORDS: readonly [word: string, icon: IconComponent][] = [
  ['tv', Tv],
  ['pc', Laptop],
];

const toSlug = (text: string | null | undefined): string =>
  (text ?? '')
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');

/** The icon that suits a category, also one that the app has never heard of. */
export function getCategoryIcon(
  slug: string | null | undefined,
  name: string | null | undefined,
): IconComponent {
  const texts = [toSlug(slug), toSlug(name)];
  const words = texts.flatMap((text) => text.split('-'));
  const found =
    KEYWORDS.find(([keyword]) => texts.some((text) => text.includes(keyword))) ??
    WORDS.find(([word]) => words.includes(word));
  return (
    texts.map((text) => entryOf(CATEGORY_ICONS, text)).find(Boolean) ??
    found?.[1] ??
    FALLBACK_CATEGORY_ICON
  );
}
