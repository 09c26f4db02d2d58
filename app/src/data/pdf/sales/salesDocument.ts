/*
 * Composes the standard look of a sales paper as one pdfmake definition. A context of payload,
 * paper and theme is built once and handed to each block, so that they agree on colours and sizes.
 * The content runs from head and address through subject and greeting to the lines with their
 * totals, or the demands in their place, then payment and closing. The flag hasFormerHead decides
 * where number and date stand: in the table beside the address when it is set, in the head of the
 * page when it isn't. Both places must change together, or a fact appears twice or not at all.
 */
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
import { type LineColumn, resolvePageTheme } from '@/data/pdf-templates'
import { SLATE_900 } from '@/shared/utils/pdfColors'
import { printableImage } from '@/shared/utils/printableImage'
import { keepWithNext, type PaperHead, paperHead, paperPage } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import type { ComposerPayload, SalesKind } from './composerPayload'
import { deliveryTable, receiptPanel } from './deliveryTable'
import { buildMahnungClosing, demandsBlock } from './demands'
import { type LineContext, lineTable } from './lineTable'
import { type Particular, particularsOf, particularsTable } from './particulars'
import { customerLines, customerOf, sellerLines } from './parties'
import { paymentBlock } from './paymentBlock'
import { salesFooter } from './salesFooter'
import { buildPdfSubjectLine } from './smallBlocks'
import { skontoText, totalsBlock } from './totals'

/** What stands beside the recipient; what a reader looks for first is on top. */
function metaRows({ payload, paper }: LineContext): Particular[] {
  // Rows the payload brings are taken as they are, in their order and without dropping blanks.
  if (payload.particulars) return payload.particulars
  const { number, date, due, service, customerNumber, reference, contact } = particularsOf(payload, paper)
  if (!payload.hasFormerHead) {
    const until = payload.kind === 'quote' || payload.kind === 'orderConfirmation' ? [due] : []
    return [service, ...until, customerNumber, reference, contact].filter(({ value }) => value)
  }
  // This row is not filtered like the others: a draft without a number shows a dash, and then
  // without emphasis.
  const first = {
    label: number.label.toLocaleUpperCase(paper.locale),
    value: number.value || '—',
    emphasis: !!number.value,
  }
  // When to pay stands beside the bank details.
  const validity = payload.kind === 'quote' || payload.kind === 'orderConfirmation' ? [due] : []
  const others = [date, ...validity, service, customerNumber, reference, contact]
  return [first, ...others.filter(({ value }) => value)]
}

function addressBlock(context: LineContext): Content {
  const { payload, paper, theme } = context
  // The first filled line is set large and bold. That is usually the name, but without one the
  // contact or the street moves up into its place.
  const [name = '', ...address] = customerLines(payload, paper.locale)
  const { ustIdNr, email } = payload.customerSnapshot ?? {}
  const rows = metaRows(context)
  // The conditions leave false, undefined or an empty string in this list; the flatMap below drops
  // them, so they print no empty line.
  const lines = [
    ...address,
    (payload.kind === 'quote' || payload.kind === 'mahnung') && email,
    ustIdNr && `${paper.t('invoice.pdf.vatId', 'VAT ID')}: ${ustIdNr}`,
  ]
  return {
    columns: [
      {
        width: '*',
        stack: [
          {
            text: pdfRuns(sellerLines(payload.profile, paper.locale).join(' · ')),
            fontSize: 7,
            color: theme.muted,
            margin: [0, 0, 0, 4],
          },
          { text: pdfRuns(name), fontSize: 12, bold: true },
          ...lines.flatMap((line) =>
            line ? [{ text: pdfRuns(line), color: theme.secondary, lineHeight: 1.2 }] : [],
          ),
        ],
      },
      // A first draft knows nothing of itself yet, and a table without rows can't be printed.
      ...(rows.length
        ? [particularsTable(rows, { ...theme, tiny: theme.small, small: theme.baseFontSize }, 220)]
        : []),
    ],
    columnGap: 24,
    margin: [0, 5, 0, 14],
  }
}

const linesOf = (texts: readonly string[] = [], margin: [number, number, number, number]): Content[] =>
  texts.length ? [{ stack: texts.map((text) => ({ text: pdfRuns(text) })), lineHeight: 1.2, margin }] : []

/**
 * A column for the tax rate is worth its width only where rates differ: sums for 19 and 7 percent
 * add it, a single rate doesn't. A note on tax exemption removes it in any case.
 */
function columnsFor({ perRate = [], vatExemptionNote }: ComposerPayload): LineColumn[] {
  const hasRates = !vatExemptionNote && perRate.length > 1
  const rate: LineColumn[] = hasRates ? ['taxRate'] : []
  return ['position', 'description', 'quantity', 'unit', 'unitPrice', ...rate, 'lineNet']
}

/** Papers that are named by whoever gets them, where there is no production. */
const isForCustomer: readonly SalesKind[] = ['quote', 'orderConfirmation', 'deliveryNote']

/** The head of page one, as all papers have it. */
function headOf({ payload, paper }: LineContext): PaperHead {
  // The title is the first that is filled: the project's name, then the customer on papers named
  // after them (or the invoice's title with the former head), then the kind of document. When the
  // kind itself becomes the title, the line for the kind is left empty so that the word isn't
  // printed twice.
  const { kind, invoice = {}, project, branding, hasFormerHead } = payload
  const name = invoice.docKind ?? ''
  const customer = isForCustomer.includes(kind) ? customerOf(payload).name : ''
  const title = project?.name || (hasFormerHead ? invoice.title : customer) || name
  const logo = branding?.logo
  return {
    kind: title === name ? '' : name,
    title,
    subtitle: invoice.subtitle ?? '',
    // A reminder has no number of its own.
    ...(!hasFormerHead && kind !== 'mahnung' && { mark: invoice.invoiceNumber || '—' }),
    aside: hasFormerHead ? [] : [particularsOf(payload, paper).date.value],
    logo: logo && printableImage.test(logo) ? logo : undefined,
  }
}

/** What was sold, and what it comes to. */
function linesAndTotals(context: LineContext): Content[] {
  const { payload, paper, theme } = context
  // A column has the same name on all papers; only a sum with tax is called otherwise.
  const { lineNet } = payload.columnTitles ?? {}
  // With the former head all titles of the payload apply. Otherwise only the title of the sum
  // column is kept, and only for gross prices; in the remaining cases no titles are passed on.
  const columnTitles = payload.hasFormerHead
    ? payload.columnTitles
    : payload.isGross && lineNet
      ? { lineNet }
      : undefined
  // A delivery note ends here, with its own table and neither discount terms nor totals.
  if (payload.kind === 'deliveryNote') return [deliveryTable(context, payload.lineItems ?? [])]
  const skonto = skontoText(payload, paper)
  return [
    lineTable({ ...context, payload: { ...payload, columnTitles } }, payload.lineItems ?? [], {
      columns: columnsFor(payload),
    }),
    ...(skonto
      ? [
          {
            text: pdfRuns(skonto),
            italics: true,
            alignment: 'right',
            margin: [0, 6, 0, 0],
            ...(!payload.hasFormerHead && { headlineLevel: 1 }),
          } as Content,
        ]
      : []),
    // 1.4 times the text, as rules on prices ask for consumers.
    totalsBlock(context, { color: theme.text, fontSize: theme.baseFontSize * 1.4 }),
  ]
}

/** The look of business papers for whoever designed none. */
export function salesDocument(payload: ComposerPayload, paper: Paper): TDocumentDefinitions {
  const { invoice = {}, branding, letter } = payload
  const theme = resolvePageTheme(
    { fontSize: 9, textColor: SLATE_900 },
    { brandingAccentColor: branding?.accentColor },
  )
  // The accent colour also replaces the paper's brand colour, so blocks that read paper.colors
  // match those that read the theme. The incoming paper is copied, not changed.
  const colors = { ...paper.colors, brand: theme.accent }
  const context: LineContext = { payload, paper: { ...paper, colors }, theme }
  const head = headOf(context)
  // The footer is built before the page because its height becomes the bottom margin below; a
  // fixed margin would let a long footer run into the content.
  const { footer, height } = salesFooter(context)
  const [left, , right] = theme.pageMargins
  const closing = linesOf(letter?.closing, [0, 4, 0, 0])
  // Demands replace the lines and totals, they don't add to them. On a delivery note without the
  // former head the closing is kept with what follows, which is the receipt panel.
  return {
    ...paperPage(context.paper, [invoice.invoiceNumber, head.title].filter(Boolean).join(' – ')),
    pageMargins: [left, 36, right, height],
    footer,
    content: [
      ...paperHead(context.paper, head),
      addressBlock(context),
      ...buildPdfSubjectLine({ subject: letter?.subject ?? '', accentColor: theme.accent }),
      ...linesOf(letter?.greeting, [0, 0, 0, 8]),
      ...(payload.demands ? demandsBlock(context, payload.demands) : linesAndTotals(context)),
      ...paymentBlock(context),
      ...(payload.kind === 'deliveryNote' && !payload.hasFormerHead ? keepWithNext(closing) : closing),
      ...buildMahnungClosing(context),
      ...(payload.kind === 'deliveryNote' ? [receiptPanel(context)] : []),
    ],
  }
}
