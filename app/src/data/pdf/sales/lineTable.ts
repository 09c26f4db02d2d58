/*
 * Builds the table of lines that sales papers share, from the chosen columns and the lines of the
 * payload. Each line becomes one or more rows: the cells come from the looks of the columns, and
 * headings, free texts and sums are rows whose cells span several columns. The description has a
 * path of its own, because it is made of several texts and not of one string. The layout of rules,
 * spaces and fills is kept apart, so that the delivery table can use it with its own cells.
 */
import type { Alignment, Content, ContentTable, TableCell } from 'pdfmake/interfaces'
import { unitName } from '@/data/invoices'
import type { LineColumn, PageTheme } from '@/data/pdf-templates'
import { numberFormat } from '@/shared/utils/numberFormat'
import { formatPercent } from '@/shared/utils/quantity'
import { formatPrice, formatSum } from '@/shared/utils/readAmount'
import { keepRowsWithNext, type TableLayout } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import type { ComposerLine, ComposerPayload } from './composerPayload'
import { salesLabels } from './labels'

export interface LineContext {
  payload: ComposerPayload
  paper: Paper
  theme: PageTheme
}

/**
 * Up to four decimals, and a true minus sign in place of the hyphen: -2 becomes "−2".
 */
export const formatQuantity = (quantity: number, locale: string): string =>
  numberFormat(locale, { maximumFractionDigits: 4 }).format(quantity).replace('-', '−')

/** "10 %", or the amount that comes off. */
const discountText = ({ lineDiscount }: ComposerLine, locale: string): string => {
  // No discount and a discount of 0 both give an empty text, which the remarks filter out and the
  // column shows as an empty cell.
  if (!lineDiscount?.value) return ''
  const { type, value } = lineDiscount
  // An amount loses its sign, since the words or the title around it already say that it comes
  // off.
  return type === 'percent' ? formatPercent(value, locale) : formatSum(Math.abs(value), locale)
}

/** What the first line of a description leaves open stands small behind it. */
export function lineDescription(
  line: ComposerLine,
  { paper: { t, locale }, theme }: LineContext,
  hasDiscounts = false,
): Content {
  // "Lens\nwith case" gives the name "Lens" and one remark, "with case".
  const [name = '', ...more] = line.description.split('\n')
  const { orderedQuantity, actualQuantityDelivered, substitutionNote, components = [] } = line
  // With a column for discounts the remark would say the same twice.
  const discount = hasDiscounts ? '' : discountText(line, locale)
  // The order here is the order on paper. The delivered quantity appears if it is known and
  // differs from the ordered one; entries that don't apply are empty and fall out at the end.
  const remarks = [
    ...more,
    ...components.map((part) => `${formatQuantity(part.quantity, locale)}× ${part.name}`),
    discount && t('invoice.pdf.lineDiscount', 'less {discount} discount', { discount }),
    actualQuantityDelivered !== undefined && actualQuantityDelivered !== orderedQuantity
      ? t('invoice.pdf.delivered', 'Delivered: {quantity}', {
          quantity: formatQuantity(actualQuantityDelivered, locale),
        })
      : '',
    substitutionNote ?? '',
  ].filter((text) => text.trim())
  const small = { fontSize: theme.tiny, color: theme.muted }
  const badge = line.badge ? pdfRuns(`   ${line.badge}`, { ...small, color: theme.accent }) : []
  const title = [...pdfRuns(name), ...badge]
  // A single one needs no line of its own.
  if (remarks.length === 1) return { text: [...title, ...pdfRuns(`   ${remarks[0]}`, small)] }
  // Two or more remarks stand below the name, each on its own line. Without any, the stack holds
  // the name alone.
  return {
    stack: [{ text: title }, ...remarks.map((text) => ({ text: pdfRuns(text), ...small }))],
  }
}

/**
 * How a column looks and what it says. An alignment does more than align: cells with one keep the
 * normal colour, those without are muted.
 */
interface ColumnLook {
  title: (context: LineContext) => string
  width: number | 'auto' | '*'
  align?: Alignment
  cell: (line: ComposerLine, position: number, context: LineContext) => string
}

/**
 * The type asks for a look for each column but the description, so a new column doesn't compile
 * until it has one here.
 */
const looks: Readonly<Record<Exclude<LineColumn, 'description'>, ColumnLook>> = {
  position: { title: () => '', width: 12, cell: (_, position) => String(position) },
  quantity: {
    title: ({ paper: { t } }) => t('invoice.pdf.quantity', 'Quantity'),
    width: 'auto',
    align: 'right',
    cell: ({ quantity }, _, { paper }) => formatQuantity(quantity, paper.locale),
  },
  unit: {
    title: () => '',
    width: 'auto',
    cell: ({ unit, quantity }, _, { paper }) => unitName(unit, paper.t, quantity),
  },
  unitPrice: {
    title: ({ paper: { t } }) => t('invoice.pdf.unitPrice', 'Unit price'),
    width: 'auto',
    align: 'right',
    cell: ({ unitPrice = 0 }, _, { paper }) => formatPrice(unitPrice, paper.locale),
  },
  lineDiscount: {
    title: ({ paper: { t } }) => t('invoice.pdf.discount', 'Discount'),
    width: 'auto',
    align: 'right',
    cell: (line, _, { paper }) => discountText(line, paper.locale),
  },
  taxRate: {
    title: ({ paper: { t } }) => t('invoice.pdf.taxRate', 'VAT'),
    width: 'auto',
    align: 'right',
    // The line's own rate goes first, then that of the paper, then 0. A rate of 0 on the line is a
    // rate and isn't replaced.
    cell: ({ taxRate }, _, { payload, paper }) =>
      formatPercent(taxRate ?? payload.taxRate ?? 0, paper.locale),
  },
  lineNet: {
    title: ({ payload, paper: { t } }) =>
      t('invoice.pdf.net', '{currency} net', { currency: payload.currency ?? 'EUR' }),
    width: 'auto',
    align: 'right',
    // What the customer may still choose doesn't count yet.
    cell: ({ lineNet, isAlternative, kind }, _, { paper }) => {
      const sum = formatSum(lineNet, paper.locale)
      // An alternative of 500 stands in brackets, so that nobody adds it to the others.
      return isAlternative || kind === 'optional' ? `(${sum})` : sum
    },
  },
}

interface TableWishes {
  columns: readonly LineColumn[]
  /** A filled head and shaded rows; otherwise only lines part them. */
  isFilled?: boolean
  hasStripes?: boolean
  /** Whether the sum of each group of lines stands below it. */
  hasGroupSums?: boolean
}

/** What is sold or delivered. Its head stands on every page. */
export function lineTable(
  context: LineContext,
  lines: readonly ComposerLine[],
  { columns, isFilled = false, hasStripes = false, hasGroupSums = false }: TableWishes,
): ContentTable {
  const { paper, theme, payload } = context
  // Tells the descriptions whether the discount already has a place of its own.
  const hasDiscounts = columns.includes('lineDiscount')
  const cellOf = (line: ComposerLine, column: LineColumn, position: number): Content => {
    if (column === 'description') return lineDescription(line, context, hasDiscounts)
    const { align, cell } = looks[column]
    return {
      text: pdfRuns(cell(line, position, context), {}, 24),
      ...(align ? { alignment: align } : { color: theme.muted }),
      ...(column === 'lineNet' && { bold: true }),
    }
  }
  // The name given by the payload wins, then that of the look, and last the label for items, which
  // the description gets because it has no look. The empty titles of position and unit count as
  // given and stay empty.
  const head = columns.map((column): Content => {
    const isText = column === 'description'
    const { title, align } = isText ? { title: undefined, align: undefined } : looks[column]
    return {
      text: pdfRuns(
        payload.columnTitles?.[column] ??
          title?.(context) ??
          salesLabels(payload.kind, paper.t).itemsSectionLabel,
      ),
      alignment: align,
      noWrap: !isText,
      fontSize: theme.small,
      ...(isFilled ? { bold: true, color: theme.text } : { color: theme.muted }),
    }
  })
  // Counts the lines that are sold, not the rows: a free text between two lines leaves them 1 and
  // 2. The count goes up while the rows are made, so they must be made in order.
  let position = 0
  const rows = lines.flatMap((line, index): TableCell[][] => {
    if (line.kind === 'subtotal')
      return [groupSumRow(columns, formatSum(line.lineNet, paper.locale), context)]
    if (line.kind === 'freetext') return [textRow(columns, line.description)]
    position += 1
    const row = columns.map((column) => cellOf(line, column, position))
    const above = line.heading ? [headingRow(columns, line.heading, theme)] : []
    // A group ends where the next line names another group or there is none. Lines of a group need
    // to stand together, because a sum follows at each such end and takes in the whole group.
    const isLastOfGroup = hasGroupSums && line.group && lines[index + 1]?.group !== line.group
    if (!isLastOfGroup) return [...above, row]
    // Alternatives stay out of the sum: a group with 100 and an alternative of 500 comes to 100.
    const members = lines.filter(({ group, isAlternative }) => group === line.group && !isAlternative)
    const sum = members.reduce((total, { lineNet }) => total + lineNet, 0)
    return [...above, row, groupSumRow(columns, formatSum(sum, paper.locale), context)]
  })
  return {
    table: {
      headerRows: 1,
      keepWithHeaderRows: 1,
      dontBreakRows: true,
      widths: columns.map((column) => (column === 'description' ? '*' : looks[column].width)),
      // No page begins with the sum alone. What went out before breaks as it did.
      body: [head, ...(payload.hasFormerHead ? rows : keepRowsWithNext(rows))],
    },
    layout: tableLayout(columns, theme, paper, isFilled, hasStripes),
  }
}

function headingRow(
  columns: readonly LineColumn[],
  { name, notes }: NonNullable<ComposerLine['heading']>,
  { accent, muted, tiny }: PageTheme,
): TableCell[] {
  const small = { fontSize: tiny, color: muted }
  const text = [
    ...pdfRuns(name, { bold: true, color: accent }),
    ...pdfRuns(notes ? `   ${notes}` : '', small),
  ]
  // pdfmake wants a cell for each column even where one spans them all, so the rest of the row is
  // filled with empty objects.
  return columns.map((_, index): TableCell => (index ? {} : { text, colSpan: columns.length }))
}

/** A text between the lines, which costs nothing. */
function textRow(columns: readonly LineColumn[], text: string): TableCell[] {
  // Without a description column indexOf gives -1, and the text begins in the first column.
  const place = Math.max(0, columns.indexOf('description'))
  return columns.map((_, index): TableCell => {
    // With position, description and quantity the text starts at 1 and spans 2. The place before
    // it is a real empty cell, the one after it a filler under the span.
    if (index === place) return { text: pdfRuns(text), colSpan: columns.length - place }
    return index < place ? '' : {}
  })
}

function groupSumRow(columns: readonly LineColumn[], sum: string, { paper }: LineContext): TableCell[] {
  const label = paper.t('invoice.pdf.groupSum', 'Subtotal')
  // With four columns the label spans the first three and the sum stands in the last. A table of
  // one column has room for the sum but not for the label.
  const place = columns.length - 1
  return columns.map((_, index): TableCell => {
    if (index === place) return { text: sum, bold: true, alignment: 'right' }
    return index ? {} : { text: label, colSpan: place, alignment: 'right' }
  })
}

export function tableLayout(
  columns: readonly LineColumn[],
  theme: PageTheme,
  { colors }: Paper,
  isFilled = false,
  hasStripes = false,
): TableLayout {
  const last = columns.length - 1
  return {
    hLineWidth: (line, { table }) => {
      if (line === 0) return 0
      if (line === 1 || line === table.body.length) return 0.75
      return 0.5
    },
    // The line below the head is asked first, so it keeps the accent colour even in a table whose
    // body is the head alone.
    hLineColor: (line, { table }) => {
      if (line === 1) return theme.accent
      if (line === table.body.length) return theme.text
      return colors.faintLine
    },
    vLineWidth: () => 0,
    hLineWhenBroken: false,
    // A unit belongs to the quantity before it.
    paddingLeft: (column) => {
      // The outer edges are flush with the text of the page, unless a filled head needs some room
      // around its words.
      if (column === 0) return isFilled ? 4 : 0
      return columns[column] === 'unit' ? 4 : 8
    },
    paddingRight: (column) => {
      if (column === last) return isFilled ? 4 : 0
      // A column gives up its right space before a unit or a description. Quantity and unit are
      // then 0 + 4 apart, while two columns of numbers are 6 + 8 apart.
      return ['unit', 'description'].includes(columns[column + 1] ?? '') ? 0 : 6
    },
    paddingTop: () => 4,
    paddingBottom: () => 4,
    fillColor: (row) => {
      if (row === 0 && isFilled) return theme.headerFill
      // The head is row 0, which is even too; asking for a row above 0 keeps the stripes off it.
      // Rows 2, 4 and so on are shaded, counting headings and sums as rows.
      if (row && row % 2 === 0 && hasStripes) return theme.zebra
      return null
    },
  }
}
