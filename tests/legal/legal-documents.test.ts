import { refundTableRows, tierBonusText } from '@/areas/legal/documents/written-values';
import { legalDocSections } from '@/areas/legal/legal-doc-sections';
import { buildLegalTexts } from '@/areas/legal/useLegalTexts';
import { type LegalValues, toLegalValues } from '@/services/legal/legal-values.service';

/** The plain text of each document, with some of the service's values. */
function textsWith(sent: unknown = {}) {
  const texts = buildLegalTexts(toLegalValues(sent));
  const plain = (document: keyof typeof texts) =>
    legalDocSections(texts[document])
      .map(({ title, content }) => `${title}\n${content}`)
      .join('\n');
  return { terms: plain('terms'), privacy: plain('privacy'), agreement: plain('agreement') };
}
const count = (text: string, words: string) => text.split(words).length - 1;

it('numbers the sections and begins with the short version where there is one', () => {
  const texts = buildLegalTexts(toLegalValues({}));
  const titles = (document: keyof typeof texts) =>
    legalDocSections(texts[document]).map(({ title }) => title.split(' ')[0]);
  const numbers = (last: number) => Array.from({ length: last }, (_, index) => `${index + 1}.`);
  expect(titles('terms')).toEqual(['The', ...numbers(19)]);
  expect(titles('privacy')).toEqual(numbers(12));
  expect(titles('agreement')).toEqual(['The', ...numbers(21)]);
  expect(texts.terms.versionLine).toBe(
    'Version tos-2026-11-11, November 11, 2026. Pending attorney review.',
  );
  expect(legalDocSections(texts.agreement)[0]?.content).toMatch(/^• .+\n\n[^•\n]+$/s);
});

it('writes every value that a document states, and none of another document', () => {
  // Figures that no fixed text has, each of them once.
  const odd = (first: number, names: string[]) =>
    Object.fromEntries(names.map((name, index) => [name, first + index]));
  const usual = toLegalValues({});
  const { terms, privacy, agreement } = textsWith({
    reportWindowHours: 1,
    providerAnswerHours: 1.5,
    minimumWithdrawalCentavos: 1_234_500,
    ratingFloor: 3.125,
    ratingMinReviews: 613,
    refunds: odd(61, Object.keys(usual.refunds)),
    retention: odd(801, Object.keys(usual.retention)),
    company: {
      registeredAddress: ' Cebu ',
      registrationNumber: ' R7 ',
      tin: ' T9 ',
      legalName: ' ',
    },
    supportEmail: 'help@example.com',
  });
  // The table of refunds has hours of its own.
  expect(count(terms.replace('30 minutes to 1 hour before', ''), '1 hour ')).toBe(3);
  expect([count(privacy, '1 hour '), count(agreement, '1 hour ')]).toEqual([1, 1]);
  for (let share = 61; share <= 67; share += 1) expect(terms).toContain(`: ${share}%`);
  for (let days = 801; days <= 807; days += 1) expect(count(privacy, `${days} days`)).toBe(1);
  for (const text of [privacy, agreement])
    expect(text).toMatch(/below 3\.125 stars, from 613 or more/);
  expect(agreement).toContain('1.5 hours to answer');
  expect(agreement).toContain('₱12,345.00');

  const company = 'Dalvenora Philippines Marketplace, Cebu, registration no. R7';
  expect(terms).toContain(`${company}, TIN T9 (`);
  for (const text of [privacy, agreement]) expect(text).toContain(`${company} (`);
  expect([count(terms, 'help@example.com'), count(privacy, 'help@example.com')]).toEqual([1, 2]);
  expect(terms).toContain('never in cash');
});

it('never lets a setting take the refund before anybody is assigned', () => {
  const rows = refundTableRows(toLegalValues({ refunds: { over24h: 12.5 } }));
  expect(rows.map(([, share]) => share)).toEqual([
    '100%',
    '12.5%',
    '100%',
    '90%',
    '80%',
    '70%',
    '50%',
    '0%',
  ]);
});

it.each<[LegalValues['tierBonus'] | undefined, RegExp]>([
  [
    undefined,
    /: "Elite" level \+1, "Founding" level \+0\.5, "Pro" level \+0\.5, "Verified" level \+0\.25\. Levels not listed/,
  ],
  [{ GOLD: 0.1, elite: -1 }, /: "Gold" level \+0\.1\. /],
  [{ elite: 0, pro: -1 }, /^No level adds weight at present\.$/],
  [{}, /^No level/],
])('names the levels that count: %j', (tierBonus, words) => {
  expect(tierBonusText(toLegalValues({ tierBonus }))).toMatch(words);
});

it('names the sections of the agreement that outlive it', () => {
  const { sections } = buildLegalTexts(toLegalValues({})).agreement;
  const surviving = [4, 8, 12, 13, 16, 17, 18];
  expect(textsWith().agreement).toContain('Sections 4, 8, 12, 13, 16, 17 and 18 still apply');
  expect(surviving.map((number) => sections[number - 1]?.title)).toEqual([
    '4. Your work',
    '8. When a customer reports a problem',
    '12. Keep it in the app',
    "13. Customers' information",
    '16. Taxes',
    '17. Costs that you cause',
    '18. How far we are liable',
  ]);
});
