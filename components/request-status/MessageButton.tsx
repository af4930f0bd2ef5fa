import { Button, type ButtonProps } from '@/components/Button';
import { REQUEST_MESSAGE, requestMessageSpoken } from '@/constants/customer-requests-copy';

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
