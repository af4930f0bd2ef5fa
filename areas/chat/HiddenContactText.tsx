import { Text, type TextProps } from 'react-native';

import { colors } from '@/components/theme/tokens';

/** What the service writes in place of a contact detail that must not be shared before a booking. */
const CONTACT_HIDDEN_PLACEHOLDER = '[contact details hidden before booking]';

// The service has two wordings; people see one.
const PLACEHOLDERS = /\[contact details hidden (?:before booking|until you book)\]/g;

type ContactSegment = { text: string; hidden: boolean };

/** A text written by a person, cut at the places where the service hid something. */
export function splitHiddenContact(text: string): ContactSegment[] {
  const segments: ContactSegment[] = [];
  let from = 0;
  for (const { index, 0: found } of text.matchAll(PLACEHOLDERS)) {
    if (index > from) segments.push({ text: text.slice(from, index), hidden: false });
    segments.push({ text: CONTACT_HIDDEN_PLACEHOLDER, hidden: true });
    from = index + found.length;
  }
  if (from < text.length) segments.push({ text: text.slice(from), hidden: false });
  return segments;
}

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
