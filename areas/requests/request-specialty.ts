import { SPECIALTY_PHRASES } from '@/areas/requests/specialty-phrases';
import { entryOf } from '@/utils/code-words';
import { plainWords } from '@/utils/plain-words';

interface NamedService {
  name: string;
  slug?: string | null;
  categoryId?: string | null;
}

/** The one service of the category that a description is about. When several fit, none is suggested. */
export function suggestRequestSpecialty<Service extends NamedService>(
  description: string,
  categoryId: string,
  categorySlug: string,
  services: readonly Service[],
): Service | undefined {
  const words = ` ${plainWords(description)} `;
  const mentions = (phrase: string) => words.includes(` ${phrase} `);
  const phrasesOf = ({ slug }: Service) =>
    entryOf(SPECIALTY_PHRASES, `${categorySlug}/${slug}`) ?? [];
  const fits = (service: Service) => {
    if (service.categoryId !== categoryId) return false;
    // A single word ("Repair") would fit too many descriptions.
    const name = plainWords(service.name);
    return (name.includes(' ') && mentions(name)) || phrasesOf(service).some(mentions);
  };
  const [only, ...others] = services.filter(fits);
  return others.length === 0 ? only : undefined;
}
