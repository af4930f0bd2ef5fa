import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { localService } from '@/tests/local-service/client';

import { finishedFields } from './saved-draft';

const service = localService();
const { customer } = SEEDED_ACCOUNTS;

it('takes an application from its draft to a Service Provider account', async () => {
  const { accessToken: token } = await service.signIn(customer);
  const call = (method: string, path: string, body?: object) =>
    service.call(method, `/providers/${path}`, { token, body });
  const decide = (body: object) =>
    service.control('application', { accountId: customer.id, ...body });

  const [area] = service.world.areas;
  const [category] = service.world.catalogue.categories;
  const fields = { ...finishedFields(), serviceAreaId: area?.id, categoryIds: [category?.id] };
  const save = (expectedRevision: string | null) =>
    call('PUT', 'application-draft', { expectedRevision, fields });
  const first = await save(null);
  expect(await save(null)).toMatchObject({
    error: { code: 'provider_application_draft_conflict' },
  });

  const apply = (draftRevision: string) =>
    call('POST', 'apply', {
      draftRevision,
      icAgreementAccepted: true,
      adultConfirmed: true,
      agreementVersion: 'spa-2026-11-11',
    });
  expect(await apply(first.data.revision)).toMatchObject({ status: 201 });
  expect(await call('GET', 'me/account-state')).toMatchObject({ data: { state: 'in_review' } });
  const sent = { error: { code: 'provider_application_already_submitted' } };
  expect(await apply(first.data.revision)).toMatchObject(sent);
  expect(await call('GET', 'application-draft')).toMatchObject(sent);

  await decide({ decision: 'return', reason: 'A sharper photo, please.' });
  const status = await call('GET', 'application-status');
  expect(status.data).toMatchObject({
    status: 'pending',
    canReapply: true,
    changesRequested: { reason: 'A sharper photo, please.' },
  });
  await decide({ decision: 'reject', canReapply: false });
  expect(await apply(first.data.revision)).toMatchObject(sent);
  await decide({ decision: 'reject' });
  const again = await save(first.data.revision);
  await apply(again.data.revision);
  await decide({ decision: 'approve' });

  const approved = await service.signIn(customer);
  const own = await service.call('GET', '/providers/me', { token: approved.accessToken });
  expect(own.data).toMatchObject({ status: 'active', businessName: 'Linis Pro' });
});

it('answers a discard without a word', async () => {
  const { accessToken: token } = await service.signIn(SEEDED_ACCOUNTS.nameless);
  const path = '/providers/application-draft';
  const { data } = await service.call('PUT', path, {
    token,
    body: { expectedRevision: null, fields: finishedFields() },
  });
  const answer = await nodeHttp.fetch(`${service.url}/api/v1${path}`, {
    method: 'DELETE',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
    body: JSON.stringify({ expectedRevision: data.revision }),
  });
  expect(answer.status).toBe(204);
  expect(await answer.text()).toBe('');
  expect((await service.call('GET', path, { token })).data).toBeNull();
});
