import { act, cleanup, screen, waitFor } from '@testing-library/react-native';
import { Component, type ReactNode } from 'react';

import { AddressPickerScreen } from '@/components/address-picker/AddressPickerScreen';
import SubcategoryListScreen from '@/components/category/CategoryScreen';
import HomeScreen from '@/components/home/HomeScreen';
import ProviderProfileScreen from '@/components/provider-profile/ProviderProfileScreen';
import SearchScreen from '@/components/search/SearchScreen';
import ServicesScreen from '@/components/services/ServicesScreen';
import { CustomerComingSoonScreen } from '@/components/waitlist/CustomerComingSoonScreen';
import { ServiceProviderComingSoonScreen } from '@/components/waitlist/ServiceProviderComingSoonScreen';
import { MyWaitlistScreen } from '@/components/waitlist/MyWaitlistScreen';
import { WaitlistBrowseScreen } from '@/components/waitlist/WaitlistBrowseScreen';
import { AreaCheckScreen } from '@/components/waitlist/AreaCheckScreen';
import { saveWebsiteEntry } from '@/services/website-entry.service';
import { useWaitlistFlow } from '@/stores/waitlist-flow.store';
import { setRoute } from '@/tests/support/fake-router';
import { fakeService } from '@/tests/support/fake-service';
import { renderApp } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

jest.mock('expo-router', () => require('@/tests/support/fake-router'));
const service = fakeService();

let crashed: unknown = null;
class Catch extends Component<{ children: ReactNode }, { bad: boolean }> {
  state = { bad: false };
  static getDerivedStateFromError() { return { bad: true }; }
  componentDidCatch(error: unknown) { crashed = error; }
  render() { return this.state.bad ? null : this.props.children; }
}

const category = { id: 'c1', name: 'Aircon', slug: 'aircon', customerLabel: 'Aircon', description: 'd', photoUrl: 'https://a.b/c.jpg', photoCredit: { alt: 'x' }, showToCustomers: true, groupId: 'g1', requestPrefill: 'x' };
const cat2 = { ...category, id: 'c2', slug: 'cleaning', name: 'Cleaning', customerLabel: 'Cleaning' };
const sub = { id: 's1', name: 'Wash', description: 'd', pricingType: 'fixed', basePrice: 5000, hourlyRate: 100, maxEstimatedHours: 3, unitPrice: 5, unitLabel: 'unit', estimatedDurationMinutes: 30, categoryId: 'c1', categoryName: 'Aircon', categorySlug: 'aircon' };
const address = { id: 'a1', label: 'Home', fullAddress: 'x', barangay: 'b', city: 'Cebu City', province: 'Cebu', notes: null, latitude: 10.3, longitude: 123.9, isDefault: true };
const booking = { id: 'b1', status: 'paid', bookingType: 'fixed_price', requestStage: 'waiting', openQuoteCount: 2, scheduledAt: '2026-01-01T00:00:00Z', serviceName: 'Wash', categoryName: 'Aircon', providerName: 'Ramon', providerId: 'p1', categoryId: 'c1', totalAmount: 5000 };
const area = { id: 'ar1', name: 'Metro Cebu', city: 'Cebu City', province: 'Cebu', centerLat: 10.3, centerLng: 123.9, radiusKm: 5, isDefault: true };
const consent = { body: 'I agree', version: 'v1', status: 'approved', pendingAttorney: false };
const formConfig = { enabled: true, purpose: consent, marketing: consent, privacyNotice: { body: 'n', status: 'approved', pendingAttorney: false }, wishMaxChars: 100, formToken: 't' };
const town = '0f8fad5b-d9cb-469f-a165-70867728950e';
const preview = { role: 'customer', place: { id: town, name: 'Cebu City', province: 'Cebu' }, next: 'check_address', areaStatus: 'open', serviceStatus: 'eligible_to_check', waitlistEnabled: true, areaId: town, areaName: 'Cebu' };

type Bodies = Record<string, any>;
const common: Bodies = {
  'GET /api/v1/config': { data: { requestFirstBooking: false, sukiProgramEnabled: true } },
  'GET /api/v1/catalog': { data: [category, cat2] },
  'GET /api/v1/catalog/full': { data: [{ id: 'c1', subcategories: [sub] }] },
  'GET /api/v1/catalog/groups': { data: [{ id: 'g1', label: 'G' }] },
  'GET /api/v1/notifications': { data: [], meta: { unread: 1 } },
  'GET /api/v1/addresses': { data: [address] },
  'POST /api/v1/coverage/services': { data: { areaId: null, closedCategoryIds: [], comingSoonCategoryIds: ['c2'] } },
  'GET /api/v1/waitlist/consent-text': { data: formConfig },
  'GET /api/v1/localities': { data: { provinces: [{ name: 'Cebu' }], localities: [{ id: town, name: 'Cebu City', open: true }] } },
  'GET /api/v1/localities/address-provider': { data: { provider: 'directory' } },
};
const screens: Record<string, { el: ReactNode; params?: any; bodies: Bodies; before?: () => void }> = {
  home: { el: <HomeScreen />, bodies: {
    'GET /api/v1/bookings': { data: [booking], meta: { total: 3 } },
    'GET /api/v1/promotions/active': { data: [{ id: 'pr', title: 'T', subtitle: 's', badge: 'b', ctaText: 'c', ctaLink: '/x' }] },
    'GET /api/v1/suki/memberships': { data: [{ id: 'm', providerId: 'p1', providerName: 'R V', tier: 'suki', pointsBalance: 3, totalBookings: 4, totalSpent: 5, discount: 5 }] },
  } },
  services: { el: <ServicesScreen />, bodies: {} },
  search: { el: <SearchScreen />, params: { q: 'air' }, bodies: {
    'GET /api/v1/catalog/search': { data: { services: [sub], providers: [{ id: 'p1', businessName: 'B', avatarUrl: 'https://a.b/c', averageRating: 4, ratingCount: 5, totalReviews: 5, isNew: false, city: 'Cebu' }], categories: [category] } },
  } },
  category: { el: <SubcategoryListScreen />, params: { id: 'aircon' }, bodies: {
    'GET /api/v1/catalog/aircon': { data: { ...category, subcategories: [sub] } },
  } },
  provider: { el: <ProviderProfileScreen />, params: { id: 'p1', bookingId: 'b1' }, bodies: {
    'GET /api/v1/providers/p1': { data: { id: 'p1', userId: 'u9', businessName: 'Cool', name: 'R', avatarUrl: 'https://a.b/c', bio: 'x', rating: 4.5, ratingCount: 9, ratings: { overall: 4.5, totalReviews: 9, ratingCount: 9, isNew: false }, isNew: false, trust: { badge: 'top', idVerified: true, nbiVerifiedUntil: '2027-01-01', policeVerifiedUntil: '2027-01-01' }, usualReply: '1_hour', totalJobs: 4, yearsExperience: 3, serviceRadiusKm: 4, sukiCount: 3, city: 'Cebu City', province: 'Cebu', schedule: [{ id: 's', dayOfWeek: 1, startTime: '08:00', endTime: '17:00', isAvailable: true }], services: [{ id: 'o', categoryId: 'c1', categoryName: 'Aircon', categorySlug: 'aircon', customerLabel: 'Aircon', subcategoryId: 's1', subcategoryName: 'Wash', description: 'd', pricingType: 'fixed', basePrice: 5, hourlyRate: 5, unitPrice: 4, unitLabel: 'u', allJobs: false, excludedJobTypes: ['x'] }], portfolio: [{ id: 'w', imageUrl: 'https://a.b/c', caption: 'c' }], certifications: [{ id: 'c', name: 'n', issuingBody: 'i', expiryDate: '2027-01-01' }] } },
    'GET /api/v1/reviews/provider/p1': { data: [{ id: 'r', rating: 5, createdAt: '2026-01-01T00:00:00Z', comment: 'c', providerResponse: 'x' }], aggregate: { overall: 4.5, quality: 4, punctuality: 4, professionalism: 4, communication: 4, value: 4, totalReviews: 9, ratingCount: 9, isNew: false }, pagination: { total: 1 } },
    'GET /api/v1/suki/memberships': { data: [{ id: 'm', providerId: 'p1', providerName: 'R V', tier: 'suki', pointsBalance: 3, totalBookings: 4, totalSpent: 5, discount: 5 }] },
    'GET /api/v1/bookings/b1/quotes': { data: [{ id: 'q1', providerId: 'p1', providerUserId: 'u9', distanceKm: 3, status: 'submitted', quotedPrice: 5000 }] },
    'GET /api/v1/bookings/b1/invited-providers': { data: [{ providerId: 'p1', providerUserId: 'u9', distanceKm: 3, state: 'x' }] },
    'GET /api/v1/bookings/b1': { data: booking },
  } },
  picker: { el: <AddressPickerScreen />, bodies: { 'GET /api/v1/service-areas': { data: [area] } } },
  soon: { el: <CustomerComingSoonScreen />, bodies: { 'GET /api/v1/me/waitlist': { data: [{ id: 'e1', role: 'customer', cityMunicipality: 'Cebu City', province: 'Cebu', services: [{ name: 'x' }], firstSubmittedAt: '2026-01-01T00:00:00Z', areaStatus: 'open', areaOpen: true, status: 'x' }] } },
    before: () => useWaitlistFlow.getState().setComingSoon({ province: 'Cebu', cityMunicipality: 'Cebu City', serviceSlug: 'aircon' }) },
  soonProvider: { el: <ServiceProviderComingSoonScreen />, bodies: { 'GET /api/v1/me/waitlist': { data: [] } } },
  mine: { el: <MyWaitlistScreen />, bodies: { 'GET /api/v1/me/waitlist': { data: [{ id: 'e1', role: 'customer', cityMunicipality: 'Cebu City', province: 'Cebu', services: [{ name: 'x' }], firstSubmittedAt: '2026-01-01T00:00:00Z', areaStatus: 'open', areaOpen: true, status: 'x' }] } } },
  browse: { el: <WaitlistBrowseScreen />, bodies: {} },
  area: { el: <AreaCheckScreen />, params: { role: 'customer', service: 'aircon' }, bodies: { 'POST /api/v1/coverage/preview': { data: preview } }, before: () => saveWebsiteEntry({ role: 'customer', localityId: town, serviceSlug: 'aircon' }, 'area') },
};

const ODD: unknown[] = [undefined, null, '', 'zz', -1, 0, 2.5, 1e21, true, [], {}, [null], [{}]];
function* mutants(value: any, path: string[] = []): Generator<[string, unknown, (root: any) => any]> {
  for (const odd of ODD) yield [path.join('.'), odd, (root) => set(root, path, odd)];
  if (Array.isArray(value)) { if (value.length) yield* mutants(value[0], [...path, '0']); }
  else if (value && typeof value === 'object') for (const k of Object.keys(value)) yield* mutants(value[k], [...path, k]);
}
function set(root: any, path: string[], odd: unknown): any {
  if (!path.length) return odd;
  const copy = Array.isArray(root) ? [...root] : { ...root };
  const [head, ...rest] = path;
  if (!rest.length && odd === undefined) delete copy[head as any]; else copy[head as any] = set(root[head as any], rest, odd);
  return copy;
}
function textsOf(node: any): string {
  if (!node) return '';
  if (typeof node === 'string') return node;
  if (Array.isArray(node)) return node.map(textsOf).join('|');
  const l = node.props?.accessibilityLabel ?? '';
  return `${typeof l === 'string' ? l : JSON.stringify(l)}|${textsOf(node.children)}`;
}

const only = process.env.ONLY?.split(',');
for (const [name, { el, params, bodies, before }] of Object.entries(screens)) {
  if (only && !only.includes(name)) continue;
  test(name, async () => {
    const quiet = jest.spyOn(console, 'error').mockImplementation(() => {});
    const all = { ...common, ...bodies };
    const keys = Object.keys(name === 'home' || name==='services' ? all : bodies);
    let now: { key: string; body: any } = { key: '', body: null };
    for (const [k, body] of Object.entries(all)) { const [m, p] = k.split(' ') as [string, string]; service.on(m, p, () => ({ raw: { success: true, ...(k === now.key ? now.body : body) } })); }
    const seen = new Map<string, string>();
    let client: any; let runs = 0, hung = 0;
    const errs = new Map<string,string>();
    for (const key of keys.length ? keys : Object.keys(all)) {
      for (const [path, odd, apply] of mutants(all[key])) {
        if (path === '' ) continue;
        runs++;
        crashed = null; quiet.mockClear();
        now = { key, body: apply(all[key]) }; service.calls.length = 0;
        useWaitlistFlow.getState().clear();
        signInAs({ id: 'u1', role: 'customer', firstName: 'Liza' });
        setRoute({ params: params ?? {} });
        before?.();
        const label = `${key} ${path}=${JSON.stringify(odd)}`;
        try {
          const { queryClient } = renderApp(<Catch>{el}</Catch>); client = queryClient;
          await waitFor(() => expect(queryClient.isFetching()).toBe(0), { timeout: 400, interval: 5 }).catch(() => { hung++; });
          const text = textsOf(screen.toJSON());
          const bad = /undefined|\bnull\b|NaN|\[object|Invalid|Infinity|1e\+?21/.exec(text);
          if (bad) { const at = text.slice(Math.max(0, bad.index - 40), bad.index + 40); if (!seen.has(at)) seen.set(at, label); }
        } catch (e) { crashed ??= e; }
        if (crashed) { const m = String((crashed as Error).message ?? crashed).slice(0, 160); if (!seen.has(m)) seen.set(m, `CRASH ${label}`); }
        for (const c of quiet.mock.calls) { const m = String(c[0]).slice(0,120)+ ' ' + String(c[1]).slice(0,60); if (!errs.has(m)) errs.set(m, label); }
        cleanup(); client?.clear(); await new Promise((r) => setTimeout(r, 0));
      }
    }
    quiet.mockRestore();
    require('fs').writeFileSync('/tmp/fuzz5-' + name + '.txt', `\n### ${name} runs=${runs} hung=${hung}\n${[...seen].map(([m, l]) => `${l}\n     -> ${m}`).join('\n')}\n--- console.error\n${[...errs].map(([m, l]) => `${l}\n     -> ${m}`).join('\n')}\n`);
  }, 580000);
}
