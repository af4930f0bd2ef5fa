export function ProfileSwitchNote() {
  return null;
}
