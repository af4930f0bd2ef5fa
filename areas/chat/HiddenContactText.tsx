import { Text, type TextProps } from 'react-native';

import { splitHiddenContact } from '@/areas/chat/hidden-contact';
import { colors } from '@/components/theme/tokens';

export { splitHiddenContact } from '@/areas/chat/hidden-contact';

type HiddenContactTextProps = Omit<TextProps, 'children'> & {
  text: string;
  /** Colour of the placeholders. */
  mutedColor?: string;
};

/** A text written by a person; what the service hid in it stands muted and in italics. */
export function HiddenContactText({
  text,
  mutedColor = colors.textTertiary,
  ...rest
}: HiddenContactTextProps) {
  const segments = splitHiddenContact(text);
  if (!segments.some(({ hidden }) => hidden)) return <Text {...rest}>{text}</Text>;
  return (
    <Text {...rest}>
      {segments.map((segment, at) =>
        segment.hidden ? (
          <Text
            key={at}
            style={{ color: mutedColor, fontStyle: 'italic' }}
            testID="contact-hidden-placeholder"
          >
            {segment.text}
          </Text>
        ) : (
          segment.text
        ),
      )}
    </Text>
  );
}
