/*
 * Prints the figures of one of three tax forms. Which one is decided by the key that the data
 * carries, `euer`, `ustva` or `zm`, and both `build` and `contentOf` test for it. `contentOf`
 * makes the tables, while `build` adds the name of the form, the owner and a closing note. The
 * sums come ready from the data; only their signs and their format change here.
 */
import type { EuerSummary, UstvaSummary, ZmSummary } from '@/data/accounting/tax'
import { formatSum } from '@/shared/utils/readAmount'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'

/** The figures of one form, to type them over or to keep them. */
export type TaxReportData = { title: string; owner: { name: string; taxNumber: string | null } } & (
  | { euer: Pick<EuerSummary, 'income' | 'expenses' | 'profit'> & { rows: readonly EuerLine[] } }
  | { ustva: Pick<UstvaSummary, 'total'> & { rows: readonly VatLine[] } }
  | { zm: Pick<ZmSummary, 'lines' | 'totalBase'> }
)
type EuerLine = Pick<EuerSummary['rows'][number], 'section' | 'label' | 'amount'>
type VatLine = Pick<UstvaSummary['rows'][number], 'kz' | 'taxKz' | 'label' | 'base' | 'tax'>

declare module '../pdfDocument' {
  interface PdfDocuments {
    taxReport: TaxReportData
  }
}

/**
 * Shared by the columns of figures in all three forms: as wide as their content, and aligned to
 * the right.
 */
const number = { width: 'auto', align: 'right' } as const

/**
 * Each `in` test narrows the union, so after the first two returns only the `zm` form is left.
 */
function contentOf(data: TaxReportData, paper: Paper) {
  const { t, locale } = paper
  const money = (amount: number) => formatSum(amount, locale)
  const amount = { title: t('reports.column.amount', 'Amount €'), ...number }
  if ('euer' in data) {
    const { rows, income, expenses, profit } = data.euer
    // Used once for each section. Costs arrive as negative amounts, and the sign is turned for the
    // rows and the total alike: costs of -120 and -30 with a sum of -150 print as 120, 30 and 150.
    // Income keeps its sign, so a negative entry there stays negative.
    const table = (section: EuerLine['section'], title: string, sum: number) => {
      // The form asks for costs without a sign.
      const sign = section === 'income' ? 1 : -1
      const lines = rows.filter((row) => row.section === section)
      return paperTable(
        paper,
        [{ title }, amount],
        lines.map((row) => [row.label, money(sign * row.amount)]),
        [[t('reports.total', 'Total'), money(sign * sum)]],
      )
    }
    const fact = (label: string, sum: number) => ({ label, values: [`${money(sum)} €`] })
    // The facts on top follow the same rule for costs, while the profit keeps its sign, so that a
    // loss can be told from a gain. Subtracting from 0 gives a plain 0 when there are no costs,
    // where a unary minus would give -0.
    return [
      ...paperFacts(
        paper,
        [
          fact(t('reports.income', 'Income'), income),
          fact(t('reports.costs', 'Costs'), 0 - expenses),
          fact(t('reports.profit', 'Profit'), profit),
        ],
        14,
      ),
      table('income', t('reports.income', 'Income'), income),
      { text: '', margin: [0, 6, 0, 0] as [number, number, number, number] },
      table('expense', t('reports.costs', 'Costs'), expenses),
    ]
  }
  if ('ustva' in data) {
    // A row with two field numbers shows both, so "46" and "47" become "46, 47". A missing base
    // leaves the cell blank, but a base of 0 is printed. In the last row the words carry the sign:
    // a total of -50 reads as money back with 50 beside it, and a total of exactly 0 counts as to
    // pay.
    return [
      paperTable(
        paper,
        [
          { title: 'Kz', width: 'auto' },
          { title: t('reports.column.what', 'What') },
          { title: t('reports.column.base', 'Net €'), ...number },
          { title: t('reports.column.tax', 'VAT €'), ...number },
        ],
        data.ustva.rows.map(({ kz, taxKz, label, base, tax }) => [
          taxKz ? `${kz}, ${taxKz}` : kz,
          label,
          base ?? '',
          money(tax),
        ]),
        [
          [
            '83',
            data.ustva.total < 0 ? t('reports.vat.back', 'You get back') : t('reports.toPay', 'To pay'),
            '',
            money(Math.abs(data.ustva.total)),
          ],
        ],
      ),
    ]
  }
  // The art code 'L' stands for goods, and every other code is printed as services.
  return [
    paperTable(
      paper,
      [
        { title: t('reports.column.vatId', 'VAT ID') },
        { title: t('reports.column.what', 'What') },
        { title: t('reports.column.base', 'Net €'), ...number },
      ],
      data.zm.lines.map(({ vatId, artCode, base }) => [
        vatId,
        artCode === 'L' ? t('reports.goods', 'Goods') : t('reports.services', 'Services'),
        base,
      ]),
      [[t('reports.total', 'Total'), '', data.zm.totalBase]],
    ),
  ]
}

const taxReport: PdfDocument<TaxReportData> = {
  build: (data, paper) => {
    const { t } = paper
    // These tests must match those in `contentOf`, or the name of one form would stand above the
    // table of another.
    const kind =
      'euer' in data
        ? 'Anlage EÜR'
        : 'ustva' in data
          ? t('reports.vatReturn', 'VAT return')
          : t('reports.zm.title', 'EC sales list')
    // The subtitle leaves out an empty name or a missing tax number, so no separator is left
    // hanging.
    return paperDocument(paper, {
      kind,
      title: data.title,
      content: [
        ...contentOf(data, paper),
        {
          text: t(
            'reports.paperNote',
            'Worked out from the receipts in the books. Check it before you file it.',
          ),
          fontSize: 8,
          color: paper.colors.muted,
          margin: [0, 10, 0, 0] as [number, number, number, number],
        },
      ],
      subtitle: [data.owner.name, data.owner.taxNumber].filter(Boolean).join('   ·   '),
    })
  },
}
export default taxReport
