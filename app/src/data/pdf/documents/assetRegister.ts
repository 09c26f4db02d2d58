/*
 * Turns the summary of one year into a landscape paper with three headline sums, a table of all
 * assets and, if anything was disposed of, a second table under its own heading. `build` hands the
 * same summary to both table builders, which format its figures and place them in columns. Nothing
 * is added up here: rows, class sums and totals all arrive in the summary, so they have to agree
 * before they get here.
 */
import { groupBy } from '@common/groupBy'
import { type AssetSummary, assetClassName, assetStatusName, disposalReasonName } from '@/data/billing'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { formatSum } from '@/shared/utils/readAmount'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'

export interface AssetRegisterData {
  summary: AssetSummary
  /** The business whose books these are. */
  owner: { name: string; taxNumber: string | null }
}

/**
 * Merges this kind into the shared map of documents, which ties the kind to its data in the types.
 * It has no effect at run time.
 */
declare module '../pdfDocument' {
  interface PdfDocuments {
    assetRegister: AssetRegisterData
  }
}

/**
 * Spread into each column of figures. `as const` keeps the literal types, since plain strings
 * would widen to `string`.
 */
const number = { width: 'auto', align: 'right' } as const

function registerTable({ rows, totals, year }: AssetSummary, paper: Paper) {
  const { t, locale } = paper
  const money = (amount: number) => formatSum(amount, locale)
  // Builds one closing line of eight cells, in step with the eight columns below; the blanks stand
  // under Bought, Years and Status. A new column needs a cell here and in the rows too. Leaving
  // `byClass` out of the type lets the same function take the grand totals and the sums of a
  // single class.
  const sums = (title: string, of: Omit<AssetSummary['totals'], 'byClass'>) => [
    title,
    '',
    '',
    money(of.acquisitionCost),
    money(of.currentYearAfa),
    money(of.accumulatedAfa),
    money(of.restbuchwert),
    '',
  ]
  // Just the class names are used from these groups; the sums come from `totals.byClass`. With two
  // classes the table closes with two class lines and the total, with one class it has the total
  // alone, since a class line would repeat it.
  const classes = [...groupBy(rows, ({ assetClass }) => assetClass)]
  return paperTable(
    paper,
    [
      { title: t('assets.column.name', 'Asset') },
      { title: t('assets.column.bought', 'Bought'), width: 'auto' },
      { title: t('assets.column.years', 'Years'), ...number },
      { title: t('assets.column.cost', 'Cost €'), ...number },
      { title: t('assets.column.afa', 'AfA {year} €', { year }), ...number },
      { title: t('assets.column.accumulated', 'AfA so far €'), ...number },
      { title: t('assets.column.value', 'Book value €'), ...number },
      { title: t('assets.column.status', 'Status'), width: 'auto' },
    ],
    rows.map((row) => [
      row.name,
      row.acquisitionDate ? formatPdfDate(row.acquisitionDate, locale) : '',
      row.usefulLifeYears ?? '',
      money(row.acquisitionCost),
      money(row.currentYearAfa),
      money(row.accumulatedAfa),
      money(row.restbuchwert),
      assetStatusName(t, row),
    ]),
    [
      ...(classes.length > 1
        ? classes.flatMap(([name]) => {
            // A class that has no sums in the totals is passed over, as `sums` would fail on
            // undefined.
            const of = totals.byClass[name]
            return of ? [sums(assetClassName(t, name), of)] : []
          })
        : []),
      sums(t('assets.total', 'Total'), totals),
    ],
  )
}

/**
 * Proceeds and VAT are filled in for the reason 'sold' alone and stay blank for other reasons,
 * while book value and gain or loss stand in each row. The closing line takes its sums from
 * `disposalTotals`, not from the printed cells.
 */
function disposalTable({ disposals, disposalTotals }: AssetSummary, paper: Paper) {
  const { t, locale } = paper
  const money = (amount: number) => formatSum(amount, locale)
  return paperTable(
    paper,
    [
      { title: t('assets.column.name', 'Asset') },
      { title: t('assets.disposal.date', 'Left on'), width: 'auto' },
      { title: t('assets.disposal.reason', 'Reason'), width: 'auto' },
      { title: t('assets.disposal.proceeds', 'Proceeds, net €'), ...number },
      { title: t('assets.column.value', 'Book value €'), ...number },
      { title: t('assets.disposal.gain', 'Gain or loss €'), ...number },
      { title: t('assets.disposal.vat', 'VAT %'), ...number },
    ],
    disposals.map(({ name, date, reason, proceedsNet, restbuchwert, gainLoss, vatRate }) => [
      name,
      formatPdfDate(date, locale),
      disposalReasonName(t, reason),
      reason === 'sold' ? money(proceedsNet) : '',
      money(restbuchwert),
      money(gainLoss),
      reason === 'sold' ? vatRate : '',
    ]),
    [
      [
        t('assets.total', 'Total'),
        '',
        '',
        money(disposalTotals.proceedsNet),
        money(disposalTotals.restbuchwert),
        money(disposalTotals.gainLoss),
        '',
      ],
    ],
  )
}

/** What a business owns at the end of a year, as the tax office wants to read it. */
const assetRegister: PdfDocument<AssetRegisterData> = {
  build: ({ summary, owner }, paper) => {
    const { t, locale } = paper
    const { year, totals, disposals } = summary
    // These sums carry their own €, because no column title names the currency for them as in the
    // tables.
    const fact = (label: string, amount: number) => ({ label, values: [`${formatSum(amount, locale)} €`] })
    // A tax number of null is filtered out of the subtitle, so the name then stands without a
    // trailing separator. The year becomes a string to serve as the title.
    return paperDocument(paper, {
      kind: t('assets.paper.kind', 'Register of fixed assets'),
      title: `${year}`,
      subtitle: [owner.name, owner.taxNumber].filter(Boolean).join('   ·   '),
      orientation: 'landscape',
      content: [
        ...paperFacts(
          paper,
          [
            fact(t('assets.column.costPlain', 'Cost'), totals.acquisitionCost),
            fact(t('assets.afaOf', 'AfA {year}', { year }), totals.currentYearAfa),
            fact(t('assets.valueAtEnd', 'Book value at the end of {year}', { year }), totals.restbuchwert),
          ],
          14,
        ),
        registerTable(summary, paper),
        ...(disposals.length
          ? [
              {
                text: t('assets.disposalsOf', 'Disposals {year}', { year }),
                bold: true,
                fontSize: 11,
                headlineLevel: 1,
                margin: [0, 8, 0, 4] as [number, number, number, number],
              },
              disposalTable(summary, paper),
            ]
          : []),
      ],
    })
  },
}
export default assetRegister
