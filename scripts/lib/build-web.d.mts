export const SERVICE_PLACEHOLDER: string;
export function buildWeb(options: { out: string; routes?: string; quiet?: boolean }): Promise<void>;
