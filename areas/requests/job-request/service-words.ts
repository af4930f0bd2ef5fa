import type { Category, CategoryDetail } from '@/services/catalogue/catalog.service';
import type { CategoryPhoto, RequestDraft } from '@/services/requests/request-draft';

interface CatalogAnswers {
  category?: Category;
  linked?: CategoryDetail;
  listReceivedLast: boolean;
}

/** What the customer reads as the name of the chosen service; empty while nothing is known. */
export function serviceNameOf(draft: RequestDraft, catalog: CatalogAnswers): string {
  const { category, linked, listReceivedLast } = catalog;
  const inList = category?.customerLabel?.trim();
  const inDetail = linked?.customerLabel?.trim();
  const label = inDetail && (!inList || !listReceivedLast) ? inDetail : inList;
  if (label) return label;
  const { categoryName, categorySlug } = draft;
  // A draft that is continued may know the slug alone.
  const hasOwnName = categoryName && categoryName !== categorySlug;
  return (
    (hasOwnName ? categoryName : category?.name.trim() || linked?.categoryName.trim()) ||
    categoryName ||
    ''
  );
}

const photoOf = (record?: CategoryPhoto): CategoryPhoto | null =>
  record?.photoUrl === undefined && record?.photoCredit === undefined
    ? null
    : { photoUrl: record.photoUrl, photoCredit: record.photoCredit };

export function servicePhotoOf(draft: RequestDraft, catalog: CatalogAnswers): CategoryPhoto {
  const [inList, inDetail] = [photoOf(catalog.category), photoOf(catalog.linked)];
  const preferred = inDetail && (!inList || !catalog.listReceivedLast) ? inDetail : inList;
  return preferred ?? draft.categoryPhoto ?? {};
}
