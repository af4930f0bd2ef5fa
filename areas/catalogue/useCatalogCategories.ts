import { useQuery } from '@tanstack/react-query';

import { categoriesQuery } from '@/services/catalogue/catalog.cache';

export const useCatalogCategories = ({ enabled = true } = {}) =>
  useQuery({ ...categoriesQuery, enabled });
