/** Not built yet: the offer of a new job, to accept or decline. */
export function NewJobModal() {
  return null;
}
