import { Routes } from '@/constants/routes';

/** The chat with support in which somebody asks about their application. */
export const APPLICATION_HELP_CHAT = {
  pathname: Routes.SUPPORT.CHAT,
  params: { type: 'provider_application' },
};
