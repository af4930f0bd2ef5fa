export const WaitlistRoutes = {
  AREA_CHECK: '/waitlist/area-check',
  CUSTOMER_COMING_SOON: '/waitlist/coming-soon',
  PROVIDER_COMING_SOON: '/waitlist/service-provider',
  REMOVE: '/waitlist/remove',
  BROWSE: '/waitlist/browse',
  MINE: '/waitlist/mine',
} as const;
