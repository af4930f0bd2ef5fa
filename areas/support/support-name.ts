/** The name under which the support team speaks, in its own chats and in those of others. */
export const SUPPORT_NAME = 'Dalvenora Support';
