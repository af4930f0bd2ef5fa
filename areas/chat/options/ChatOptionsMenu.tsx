import { ScrollView } from 'react-native';

import type { ChatAction } from '@/areas/chat/chat-action';
import { ChatSheet } from '@/areas/chat/options/ChatSheet';
import { Flag, X } from '@/components/icons';
import { ListRow } from '@/components/ListRow';

type ChatOptionsMenuProps = {
  visible: boolean;
  actions?: readonly ChatAction[];
  /** Takes the place of an action's own press. */
  onAction?: (action: ChatAction) => void;
  /** The other side has written something that can be reported. */
  canReport: boolean;
  onReportMessage: () => void;
  onClose: () => void;
};

/** What can be done about a conversation. */
export function ChatOptionsMenu({
  visible,
  actions = [],
  onAction,
  canReport,
  onReportMessage,
  onClose,
}: ChatOptionsMenuProps) {
  return (
    <ChatSheet label="Conversation options" onClose={onClose} visible={visible}>
      <ScrollView>
        {actions.map((action) => (
          <ListRow
            key={action.key}
            appearance="original-blue"
            icon={action.icon}
            onPress={() => (onAction ? onAction(action) : action.onPress())}
            showChevron={false}
            testID={`chat-menu-${action.key}`}
            title={action.label}
          />
        ))}
        <ListRow
          appearance="original-blue"
          destructive
          disabled={!canReport}
          icon={Flag}
          onPress={onReportMessage}
          showChevron={false}
          testID="chat-menu-report"
          title="Report a message"
        />
        <ListRow
          appearance="original-blue"
          icon={X}
          onPress={onClose}
          separator={false}
          showChevron={false}
          testID="chat-menu-cancel"
          title="Cancel"
        />
      </ScrollView>
    </ChatSheet>
  );
}
