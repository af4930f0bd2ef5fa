import { REQUEST_MESSAGE, requestMessageSpoken } from '@/areas/job-state/customer-requests-copy';
import { Button, type ButtonProps } from '@/components/Button';

type MessageButtonProps = Omit<ButtonProps, 'title'> & { name: string };

export function MessageButton({ name, ...button }: MessageButtonProps) {
  return (
    <Button
      accessibilityLabel={requestMessageSpoken(name)}
      appearance="original-blue"
      size="sm"
      title={REQUEST_MESSAGE}
      variant="outline"
      {...button}
    />
  );
}
