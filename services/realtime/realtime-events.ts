/** What the service tells open apps over the realtime connection. */
export const REALTIME_EVENTS = {
  NEW_JOB_REQUEST: 'new:job_request',
  JOB_REQUEST_CLOSED: 'job_request:closed',
  QUOTE_RECEIVED: 'quote:received',
  QUOTE_UPDATED: 'quote:updated',
  QUOTE_DECLINED: 'quote:declined',
  QUOTE_ACCEPTED: 'quote:accepted',
  QUOTE_NOT_SELECTED: 'quote:not_selected',
  REQUEST_UPDATED: 'request:updated',
  NOTIFICATION_NEW: 'notification:new',
  CONVERSATION_OPENED: 'conversation:opened',
  CONVERSATION_STATE: 'conversation:state',
  NEW_MESSAGE: 'new:message',
  MESSAGES_READ: 'messages:read',
  TYPING_START: 'typing:start',
  TYPING_STOP: 'typing:stop',
  NOTIFICATION_MESSAGE: 'notification:message',
  AUTH_EXPIRED: 'auth:expired',
  NEW_JOB: 'new:job',
} as const;

export const REALTIME_CLIENT_EVENTS = {
  AUTH_REFRESH: 'auth:refresh',
} as const;
