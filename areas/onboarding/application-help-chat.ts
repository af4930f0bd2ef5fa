import { supportChatRoute } from '@/areas/support/support-route-params';

/** The chat with support in which somebody asks about their application. */
export const APPLICATION_HELP_CHAT = supportChatRoute({ type: 'provider_application' });
