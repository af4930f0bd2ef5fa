export type Names = { firstName: string; lastName: string };

/** What to say under each name that is empty. */
export const missingNames = ({ firstName, lastName }: Names): Partial<Names> => ({
  ...(!firstName.trim() && { firstName: 'Enter your first name.' }),
  ...(!lastName.trim() && { lastName: 'Enter your last name.' }),
});
