import { Button } from '@/components/Button';

type EntryButtonsProps = {
  /** "choice Door Material" */
  name: string;
  onEdit: () => void;
  onRemove: () => void;
};

export const EntryButtons = ({ name, onEdit, onRemove }: EntryButtonsProps) => (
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
      fullWidth={false}
      onPress={onRemove}
      size="sm"
      title="Remove"
      variant="destructiveText"
    />
  </>
);
