import { companiesOf, companyOf, type CompanyRecord } from '../companies';
import { type Call, notFound, paged, type Routes } from '../routes';

function shown(call: Call, company: CompanyRecord) {
  const { viewers, members: _, terms: __, contracts: ___, statements: ____, ...account } = company;
  return { ...account, viewerPermissions: viewers[call.account().id] };
}

const team = (call: Call) => companyOf(call.world, call.account(), call.params.id);
const money = (call: Call) => companyOf(call.world, call.account(), call.params.id, 'money');

/** Company workspaces, which the app only reads. */
export const businessRoutes: Routes = {
  'GET /business': (call) =>
    paged(
      companiesOf(call.world, call.account()).map((company) => shown(call, company)),
      call,
    ),
  'GET /business/:id': (call) => ({ data: shown(call, team(call)) }),
  'GET /business/:id/members': (call) => ({ data: team(call).members }),
  'GET /business/:id/terms/current': (call) => ({ data: money(call).terms }),
  'GET /business/:id/contracts': (call) => paged(money(call).contracts, call),

  'GET /business/:id/invoices': (call) =>
    paged(
      money(call).statements.map(({ items: _, ledger: __, balance: ___, ...summary }) => summary),
      call,
    ),

  'GET /business/:id/invoices/:statementId': (call) => {
    const found = money(call).statements.find(({ id }) => id === call.params.statementId);
    if (!found) throw notFound('Statement');
    return { data: found };
  },
};
