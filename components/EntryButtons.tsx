import { Button } from '@/components/Button';

type EntryButtonsProps = {
  /** "choice Door Material" */
  name: string;
  onEdit: () => void;
  onRemove: () => void;
  /** It is on its way out. */
  isLeaving?: boolean;
};

/** The ways to change an entry of a list, and to take it out. */
export const EntryButtons = ({ name, onEdit, onRemove, isLeaving }: EntryButtonsProps) => (
  <>
    <Button
      accessibilityLabel={`Edit ${name}`}
      appearance="original-blue"
      fullWidth={false}
      onPress={onEdit}
      size="sm"
      title="Edit"
      variant="ghost"
    />
    <Button
      accessibilityLabel={`Remove ${name}`}
      appearance="original-blue"
      disabled={isLeaving}
      fullWidth={false}
      onPress={onRemove}
      size="sm"
      title="Remove"
      variant="destructiveText"
    />
  </>
);
