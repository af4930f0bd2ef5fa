/** The keys of what the query cache holds of where the app is open, each the beginning of longer ones. */
export const SERVICE_AREAS_KEY = ['serviceAreas'] as const;
/** The towns of a province. */
export const TOWNS_KEY = ['waitlist-localities'] as const;
/** What a town's check said to a visitor. */
export const TOWN_CHECKS_KEY = ['visitor-town'] as const;
