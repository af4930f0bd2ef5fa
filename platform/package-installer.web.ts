export type ActivityRequest = { action: string; data: string; type?: string; flags?: number };

export async function startActivity(_request: ActivityRequest): Promise<void> {
  throw new Error('A page cannot open screens of the phone.');
}
