/*
 * Builds the report of one incident: facts first, then what happened and who was involved, the
 * affected gear, the photos, and when the paper was made. Parts without content drop out along the
 * way: empty facts are filtered, words yields an empty string for blank text, and the table of
 * gear appears only if there are items. The wording of kind, severity and cover arrives finished
 * in the data, while labels, dates and amounts are put into words here.
 */
import type { Column, Content } from 'pdfmake/interfaces'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate, formatDateTime } from '@/shared/utils/dates'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

/**
 * An empty string stands for a text that nobody has given, and null for an unknown amount. An
 * amount of 0 is a real value and gets printed.
 */
export interface DamageReportPaper {
  project: string
  /** Who had rented the gear. */
  rental: string
  /** ISO 8601. */
  date: string
  location: string
  kind: string
  severity: string
  description: string
  policeNumber: string
  cost: number | null
  currency: string
  responsible: string[]
  witnesses: string[]
  items: {
    name: string
    serials: string
    value: number | null
    /** Nobody has named the value: it is the catalogue's. */
    isEstimated?: boolean
    cover: string
    policy: string
  }[]
  /** JPEGs; null for one that could not be read. */
  photos: { image: string | null; hash: string }[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    damageReport: DamageReportPaper
  }
}

const perRow = 2
/**
 * The largest box that a photo may fill, in points; fit scales it into the box and keeps its
 * proportions. Two boxes and the gap of 16 between them take 514 points.
 */
const photoSize: [number, number] = [249, 190]

/**
 * Blank text, even if it is only spaces or line breaks, leaves out the heading as well. Lists come
 * in joined by line breaks, so an empty list counts as blank too.
 */
const words = (title: string, text: string, { colors }: Paper): Content =>
  text.trim()
    ? {
        margin: [0, 0, 0, 12],
        stack: [
          {
            text: title,
            bold: true,
            fontSize: 11,
            color: colors.category,
            margin: [0, 0, 0, 3],
            headlineLevel: 1,
          },
          { text: pdfRuns(text.trim()) },
        ],
      }
    : ''

/**
 * Numbers follow the order of the list, and a photo that could not be read keeps its number and
 * hash beside a note in its place. The numbers of the others therefore do not shift.
 */
function photoRows({ photos }: DamageReportPaper, { t, colors }: Paper): Content[] {
  const cells = photos.map(
    ({ image, hash }, index): Column => ({
      width: '*',
      stack: [
        image
          ? { image, fit: photoSize }
          : { text: t('damageReports.paper.noPhoto', 'This photo lies on another device.'), italics: true },
        {
          text: `${t('damageReports.photo.number', 'Photo {number}', { number: index + 1 })}  ${hash}`,
          fontSize: 5.5,
          color: colors.muted,
          margin: [0, 3, 0, 0],
        },
      ],
    }),
  )
  // Rounding up gives an odd last photo a row of its own: 5 photos make 3 rows, and the third
  // holds the photo at index 4 and an empty cell. That empty cell keeps the row at two columns.
  return Array.from(
    { length: Math.ceil(cells.length / perRow) },
    (_, row): Content => ({
      columns: Array.from({ length: perRow }, (_, column) => cells[row * perRow + column] ?? ''),
      columnGap: 16,
      unbreakable: true,
      margin: [0, 0, 0, 12],
    }),
  )
}

/** What an insurer wants to know of one incident. */
const damageReport: PdfDocument<DamageReportPaper> = {
  build: (report, paper) => {
    const { t, locale, colors } = paper
    const kind = t('damageReports.one', 'Damage report')
    const fact = (label: string, value: string) => ({ label, values: value ? [value] : [] })
    // The cost is formatted in the currency of the report. The values of the items are passed
    // without one and take the default of formatCurrency.
    const money = (amount: number | null, currency?: string) =>
      amount === null ? '' : formatCurrency(amount, currency, { locale })
    const { items, photos } = report
    // Empty facts are dropped before the list is split after the fourth, so later ones move up.
    // Without a place and a cost, the four that remain fill the first row and nothing is left for
    // the second.
    const facts = [
      fact(t('damageReports.field.date', 'When'), formatDateTime(report.date)),
      fact(t('damageReports.field.place', 'Where'), report.location),
      fact(t('damageReports.field.severity', 'Extent'), report.severity),
      fact(t('damageReports.field.cost', 'Estimated cost'), money(report.cost, report.currency)),
      fact(t('damageReports.paper.rentedBy', 'Rented by'), report.rental),
      fact(t('damageReports.field.police', 'Police report number'), report.policeNumber),
    ].filter(({ values }) => values.length)
    // The title is the first of project, rental, first item and kind of paper that is not empty.
    // The line at the end needs space above it only if there are no photos, as each row of photos
    // already brings a margin of 12 below.
    return paperDocument(paper, {
      kind,
      title: report.project || report.rental || items[0]?.name || kind,
      aside: [report.kind, formatDate(report.date)].filter(Boolean),
      content: [
        ...paperFacts(paper, facts.slice(0, 4)),
        ...paperFacts(paper, facts.slice(4)),
        words(t('damageReports.what', 'What happened'), report.description, paper),
        words(t('damageReports.field.responsible', 'Responsible'), report.responsible.join('\n'), paper),
        words(t('damageReports.paper.witnesses', 'Witnesses'), report.witnesses.join('\n'), paper),
        items.length
          ? paperTable(
              paper,
              [
                { title: t('damageReports.field.gear', 'Affected gear') },
                { title: t('handover.paper.serials', 'Serial number'), width: 110 },
                { title: t('insurance.title', 'Insurance'), width: 130 },
                { title: t('damageReports.paper.value', 'Value'), width: 70, align: 'right' },
              ],
              items.map(({ name, serials, value, isEstimated, cover, policy }) => [
                { text: pdfRuns(name), bold: true },
                { text: pdfRuns(serials, {}, 18) },
                { text: pdfRuns([cover, policy].filter(Boolean).join(': '), {}, 22) },
                isEstimated
                  ? `≈ ${money(value)}\n${t('deviceAttributes.estimated', 'estimated')}`
                  : money(value),
              ]),
            )
          : '',
        ...photoRows(report, paper),
        {
          text: t('damageReports.paper.madeAt', 'Generated {time}', {
            time: formatDateTime(paper.createdAt),
          }),
          fontSize: 7.5,
          color: colors.muted,
          margin: [0, photos.length ? 0 : 10, 0, 0],
        },
      ],
    })
  },
}
export default damageReport
