type Attribution = { ref: string | null; channel: string | null };

const REF = /^[a-z0-9._-]{1,64}$/;
const CHANNEL = /^[a-z0-9_-]{1,32}$/;

/** Kept for one run of the app; the first valid value of each field wins. */
let remembered: Attribution | null = null;
let sent = false;

function readWord(value: string | null, form: RegExp): string | null {
  const word = value?.trim().toLowerCase() ?? '';
  return form.test(word) ? word : null;
}

function readAttribution(query: URLSearchParams): Attribution {
  return {
    ref: readWord(query.get('ref') ?? query.get('recruiter_ref'), REF),
    channel: readWord(
      query.get('channel') ?? query.get('utm_source') ?? query.get('recruiter_channel'),
      CHANNEL,
    ),
  };
}

/** Remembers who sent a future Service Provider here, when the link that opened the app says so. */
export function captureRecruiterAttributionAtStart(link?: string | null): Attribution | null {
  const query = link?.match(/\?([^#]*)/)?.[1];
  if (query !== undefined) {
    const found = readAttribution(new URLSearchParams(query));
    if (found.ref || found.channel) {
      remembered = {
        ref: remembered?.ref ?? found.ref,
        channel: remembered?.channel ?? found.channel,
      };
    }
  }
  return remembered && { ...remembered };
}

/** Tells the service once per run. A failed try leaves it for the next call. */
export async function sendRememberedRecruiterAttribution(
  post: (path: string, body: Record<string, string>) => Promise<unknown>,
): Promise<boolean> {
  if (sent || !remembered) return false;
  // Held at once: the next screen may ask before the answer is there.
  sent = true;
  try {
    await post('/api/v1/providers/me/recruiter-attribution', {
      ...(remembered.ref ? { recruiterRef: remembered.ref } : {}),
      ...(remembered.channel ? { recruiterChannel: remembered.channel } : {}),
    });
    return true;
  } catch {
    sent = false;
    return false;
  }
}
