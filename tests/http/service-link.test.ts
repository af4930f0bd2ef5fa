import { platformConfig } from '@/services/config/platform-config';
import { serviceLink } from '@/services/http/service-link';

const SECURE = 'https://service.ph';

afterEach(() => jest.restoreAllMocks());

test.each([
  [SECURE, '/export?secret=1', 'https://service.ph/export?secret=1'],
  [SECURE, 'http://service.ph/export?secret=1', 'https://service.ph/export?secret=1'],
  [SECURE, 'HTTP://Service.ph:3000/export', 'https://service.ph/export'],
  ['https://service.ph:8443', 'http://service.ph/export', 'https://service.ph:8443/export'],
  [SECURE, 'http://files.service.ph/export', 'http://files.service.ph/export'],
  [SECURE, 'http://service.ph@files.ph/export', 'http://service.ph@files.ph/export'],
  [SECURE, 'https://service.ph:8443/export', 'https://service.ph:8443/export'],
  ['http://localhost:4010', 'http://localhost:4010/export', 'http://localhost:4010/export'],
])('on the service at %s, %s opens %s', (apiUrl, link, opened) => {
  jest.replaceProperty(platformConfig, 'apiUrl', apiUrl);
  expect(serviceLink(link)).toBe(opened);
});
