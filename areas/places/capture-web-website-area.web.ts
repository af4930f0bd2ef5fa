import { saveWebsiteEntry } from '@/services/places/website-entry.service';
import { parseWebsiteEntry } from '@/utils/public-slug-rules';

const { pathname, search, hash } = window.location;

if (/^\/waitlist\/area-check\/?$/.test(pathname) && hash) {
  const query = new URLSearchParams(search);
  const selection = parseWebsiteEntry(query.get('role'), query.get('service'), hash);
  if (selection.localityId) saveWebsiteEntry(selection, 'area');
  // The town stays out of the address that people copy and that pages report.
  window.history.replaceState(window.history.state, '', pathname + search);
}
