import { captionOf } from '@/areas/chat/bubbles/message-words';
import type { ChatMessage } from '@/services/chat/chat.types';

type Previewed = Pick<ChatMessage, 'messageType' | 'content' | 'caption'>;

/** A message in one line, so that its reader recognises it. */
export function reportPreviewOf(message: Previewed): string {
  const { messageType, content } = message;
  if (messageType !== 'image' && messageType !== 'voice') return content.trim() || 'Message';
  const kind = messageType === 'image' ? 'Photo' : 'Voice note';
  const caption = captionOf(message);
  return caption ? `${kind}: ${caption}` : kind;
}
