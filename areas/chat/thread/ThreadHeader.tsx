import { use, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { chatRoleLine, isWithProvider } from '@/areas/chat/thread/role-line';
import { Avatar } from '@/components/Avatar';
import { HeaderIconButton } from '@/components/HeaderIconButton';
import { ChevronLeft, Ellipsis } from '@/components/icons';
import { ScreenHeader, SignedInHeaderContext } from '@/components/ScreenHeader';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, layout, spacing } from '@/components/theme/tokens';
import { useKeyboardShown } from '@/hooks/useKeyboardShown';
import type { ChatRole, Conversation } from '@/services/chat/chat.types';

const PHOTO_SIZE = 40;

export type ThreadHeaderProps = {
  conversation: Conversation;
  viewerRole: ChatRole;
  accent: string;
  /** The other side as the screen names it. */
  title: string;
  /** Stands in the second line when nothing is known of the job. */
  subtitle?: string | null;
  /** The person behind a business. */
  personName?: string;
  onOpenProfile?: (() => void) | null;
  /** Without it the thread is part of another screen, which leads back itself. */
  onBack?: () => void;
  backLabel: string;
  headerRight?: ReactNode;
};

type OpenHeaderProps = ThreadHeaderProps & { typingLine: string | null };

/** Who one is writing with. Inside the signed-in shell its blue band stands above, and leads back. */
export function ThreadHeader(props: OpenHeaderProps & { onOptions: () => void }) {
  const { onBack, backLabel, headerRight, onOptions } = props;
  const { top } = useSafeAreaInsets();
  const isInShell = use(SignedInHeaderContext) !== null;
  const ownTop = isInShell || !onBack ? 0 : top;

  return (
    <>
      {isInShell && onBack ? (
        <ScreenHeader
          backLabel={backLabel}
          onBack={onBack}
          shellIdPrefix="chat"
          testID="chat-shell-header"
          title="Chat"
        />
      ) : null}
      <View
        style={[
          styles.bar,
          isInShell ? styles.slim : { minHeight: layout.headerHeight + ownTop, paddingTop: ownTop },
        ]}
        testID="chat-header"
      >
        {onBack && !isInShell ? (
          <HeaderIconButton label={backLabel} onPress={onBack}>
            <ChevronLeft color={obColors.ink} size={24} />
          </HeaderIconButton>
        ) : (
          <View style={styles.spacer} />
        )}
        <Identity {...props} />
        {headerRight}
        <HeaderIconButton label="More options" onPress={onOptions} testID="chat-more-options">
          <Ellipsis color={obColors.ink} size={22} />
        </HeaderIconButton>
      </View>
    </>
  );
}

function Identity({
  conversation,
  viewerRole,
  accent,
  title,
  subtitle,
  personName,
  onOpenProfile,
  typingLine,
}: OpenHeaderProps) {
  const isTyping = useKeyboardShown();
  const identity = (
    <>
      <View aria-hidden>
        <Avatar
          name={title}
          size={PHOTO_SIZE}
          testID="chat-header-photo"
          uri={conversation.otherParty?.avatarUrl}
        />
      </View>
      <View style={styles.names}>
        <Text
          accessibilityRole={onOpenProfile ? undefined : 'header'}
          // Beside the keyboard of a small phone the messages need the room.
          numberOfLines={isTyping ? 1 : 2}
          style={styles.title}
          testID="chat-header-title"
        >
          {title}
        </Text>
        {typingLine ? (
          <Text
            aria-live="polite"
            numberOfLines={1}
            style={[styles.line, styles.typing, { color: accent }]}
            testID="chat-typing-line"
          >
            {typingLine}
          </Text>
        ) : (
          <Text numberOfLines={1} style={styles.line} testID="chat-role-line">
            {chatRoleLine(conversation, viewerRole, subtitle, personName)}
          </Text>
        )}
      </View>
    </>
  );
  if (!onOpenProfile) {
    return (
      <View style={styles.identity} testID="chat-header-identity">
        {identity}
      </View>
    );
  }
  const kind = isWithProvider(conversation, viewerRole) ? 'Service Provider' : 'customer';
  return (
    <Pressable
      accessibilityLabel={`${title}, view ${kind} profile`}
      accessibilityRole="button"
      onPress={onOpenProfile}
      style={({ pressed }) => [styles.identity, pressed && styles.pressed]}
      testID="chat-header-identity"
    >
      {identity}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    flexDirection: 'row',
    paddingRight: spacing.sm,
  },
  slim: { minHeight: 48, paddingVertical: 6 },
  spacer: { width: spacing.base },
  pressed: { opacity: 0.7 },
  identity: {
    alignItems: 'center',
    flex: 1,
    flexDirection: 'row',
    gap: spacing.md,
    marginRight: spacing.sm,
    minHeight: obSize.target,
  },
  names: { flex: 1 },
  title: { ...obType.bodyStrong, color: obColors.ink },
  line: { ...obType.small, color: obColors.inkMuted },
  typing: { fontStyle: 'italic' },
});
