import { getCategoryIcon } from '@/areas/catalogue/category-icons';
import type { IconComponent } from '@/components/icons';
import { customerCategoryLabel } from '@/services/catalogue/customer-category-label';
import { platformConfig } from '@/services/config/platform-config';

export interface PhotographedCategory {
  slug?: string | null;
  name: string;
  customerLabel?: string | null;
  photoUrl?: unknown;
  photoCredit?: { alt?: string | null } | null;
}

export type CategoryPhotoSource =
  | { kind: 'remote'; source: { uri: string }; alt: string }
  | { kind: 'icon'; Icon: IconComponent; alt: string };

const CATALOGUE_PHOTO = /^\/api\/v1\/catalog\/photos\/[0-9a-f-]{36}\.(?:jpg|png|webp)$/;
const WEB_ADDRESS = /^https?:\/\/\S+$/i;

/** Nothing else that a catalogue record holds is ever requested. */
function usableUrl(photoUrl: unknown): string | null {
  if (typeof photoUrl !== 'string') return null;
  const address = photoUrl.trim();
  if (CATALOGUE_PHOTO.test(address)) return platformConfig.apiUrl + address;
  return WEB_ADDRESS.test(address) ? address : null;
}

/** What can picture a category, the best first. The last one never fails to load. */
function categoryPhotoSources(category: PhotographedCategory): CategoryPhotoSource[] {
  const label = customerCategoryLabel(category);
  const uri = usableUrl(category.photoUrl);
  const icon: CategoryPhotoSource = {
    kind: 'icon',
    Icon: getCategoryIcon(category.slug, category.name),
    alt: label,
  };
  if (!uri) return [icon];
  const alt = category.photoCredit?.alt?.trim() || label;
  return [{ kind: 'remote', source: { uri }, alt }, icon];
}

export function photoSourceFor(
  category: PhotographedCategory,
  { failedLoads = 0 }: { failedLoads?: number } = {},
): CategoryPhotoSource {
  const sources = categoryPhotoSources(category);
  const index = Math.min(Math.max(0, Math.floor(failedLoads)), sources.length - 1);
  return sources[index] as CategoryPhotoSource;
}
