import { visibleName } from '@/utils/visible-name';

export type Names = { firstName: string; lastName: string };

/** What to say under each name that is empty. */
export const missingNames = ({ firstName, lastName }: Names): Partial<Names> => ({
  ...(!visibleName(firstName) && { firstName: 'Enter your first name.' }),
  ...(!visibleName(lastName) && { lastName: 'Enter your last name.' }),
});
