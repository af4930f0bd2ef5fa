export function NewJobModal() {
  return null;
}
