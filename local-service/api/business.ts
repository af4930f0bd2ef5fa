import { companiesOf, companyOf, type CompanyRecord } from '../companies';
import { type Call, notFound, pageOf, type Routes } from '../routes';

function shown(call: Call, company: CompanyRecord) {
  const { viewers, members: _, terms: __, contracts: ___, statements: ____, ...account } = company;
  return { ...account, viewerPermissions: viewers[call.account().id] };
}

const team = (call: Call) => companyOf(call.world, call.account(), call.params.id);
const money = (call: Call) => companyOf(call.world, call.account(), call.params.id, 'money');

function paged(call: Call, records: readonly unknown[]) {
  const { items, meta } = pageOf(records, call.query);
  return { data: items, pagination: meta };
}

/** Company workspaces, which the app only reads. */
export const businessRoutes: Routes = {
  'GET /business': (call) =>
    paged(
      call,
      companiesOf(call.world, call.account()).map((company) => shown(call, company)),
    ),
  'GET /business/:id': (call) => ({ data: shown(call, team(call)) }),
  'GET /business/:id/members': (call) => ({ data: team(call).members }),
  'GET /business/:id/terms/current': (call) => ({ data: money(call).terms }),
  'GET /business/:id/contracts': (call) => paged(call, money(call).contracts),

  'GET /business/:id/invoices': (call) =>
    paged(
      call,
      money(call).statements.map(({ items: _, ledger: __, balance: ___, ...summary }) => summary),
    ),

  'GET /business/:id/invoices/:statementId': (call) => {
    const found = money(call).statements.find(({ id }) => id === call.params.statementId);
    if (!found) throw notFound('Statement');
    return { data: found };
  },
};
