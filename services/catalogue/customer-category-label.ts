/** The name that customers see for a category. */
export const customerCategoryLabel = (category: {
  name: string;
  customerLabel?: string | null;
}): string => category.customerLabel?.trim() || category.name;
