import type { Content, ContentTable, CustomTableLayout, TableCell } from 'pdfmake/interfaces'
import { alternativeText, assignmentsOf, isSplit } from '@/data/projects'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { trimmedText } from '@/shared/utils/shape'
import type { Category, GearItem } from '@/types'
import { arrangeRows, itemDetails } from '../gearRowTransforms'
import { capitals } from '../paper'
import { buildCategoryDiffHeader, buildDiffAnnotationRow, DIFF_COLORS } from '../pdfDiffRenderer'
import { pdfRuns, printableText } from '../pdfText'
import { pdfProviderKey } from '../providerCells'
import type { PdfGroup } from '../snapshotTypes'
import { componentsOf } from './componentLines'
import { contactLine } from './contacts'
import { digitWidth, itemRow, type ListContext } from './itemRow'
import { changeOfRow, departmentOf, type PrintedCategory } from './rowChanges'

export interface PrintedTable {
  table: ContentTable
  rowCount: number
  /** Roughly, in points. */
  height: number
}

/** A category as one table; none when it has no rows. */
export function categoryTable(printed: PrintedCategory, context: ListContext): PrintedTable | null {
  const { category, removed } = printed
  const { theme, translate, options } = context
  const { diff } = options
  const categoryChange = diff?.categoryChanges.get(category.id)
  const body: TableCell[][] = []
  let height = headerHeight + (printed.group ? groupHeight : 0)
  const add = (row: TableCell[], rowHeight: number) => {
    body.push(row)
    height += rowHeight
  }
  for (const { setName, rows } of arrangeRows(category.items ?? [], singleProvider)) {
    rows.forEach((row, index) => {
      const change = diff && changeOfRow(row, category, diff)
      const color =
        change?.type === 'added' || change?.type === 'modified' ? DIFF_COLORS[change.type] : undefined
      const annotation = buildDiffAnnotationRow(change?.changes, context)?.[2]
      const cells = itemRow(row.item, context, {
        color,
        isNew: change?.type === 'added' && categoryChange?.type !== 'added',
        isSetMember: !!setName,
        annotation,
      })
      const rowHeight = heightOf(row.item, context) + (annotation ? 10 : 0)
      if (setName && index === 0) add(withSetName(cells, setName, theme.muted), rowHeight + setNameHeight)
      else add(cells, rowHeight)
    })
  }
  for (const item of removed)
    add(itemRow(item, context, { color: DIFF_COLORS.removed, isRemoved: true }), heightOf(item, context))
  if (!body.length) return null

  const title = buildCategoryDiffHeader(headerCell(printed, context), categoryChange, translate)
  const header = printed.group ? withGroup(title, printed.group, context) : title
  const table: ContentTable = {
    margin: [0, 2, 0, 2],
    table: {
      headerRows: 1,
      keepWithHeaderRows: Math.min(3, body.length), // no page ends with a category's name and one row
      dontBreakRows: true,
      // An "auto" column would take its share of a long header, and names would begin elsewhere in each table.
      widths: [quantityWidth(context.digits), 8, '*', 'auto'],
      body: [[header as TableCell, {}, {}, {}], ...body],
    },
    layout: {
      hLineWidth: (line) => (line < 2 ? 0.5 : 0),
      vLineWidth: () => 0,
      hLineColor: () => theme.line,
      paddingLeft: (column) => (column ? 6 : 0),
      paddingRight: () => 6,
      paddingTop: (row) => (row === 1 ? 8 : 2),
      paddingBottom: () => 2,
    },
  }
  return { table, rowCount: body.length, height }
}

/** A table with less space between its rows. */
export function withTightRows({ table, rowCount, height }: PrintedTable): PrintedTable {
  const layout = {
    ...(table.layout as CustomTableLayout),
    paddingTop: (row: number) => (row === 1 ? 5 : 1.2),
    paddingBottom: () => 1.2,
  }
  return { table: { ...table, layout }, rowCount, height: height - 3.8 - 1.6 * rowCount }
}

const legendHeight = 50

/** Puts the legend into the table's last row, below the item: there it never stands on a page alone. */
export function addLegend(
  { table, rowCount, height }: PrintedTable,
  legend: Content[],
  { digits }: ListContext,
): PrintedTable {
  const rows = table.table.body.slice(0, -1)
  const [quantity = '', gap = '', name = '', provider = ''] = table.table.body.at(-1) ?? []
  // The legend is as wide as a column of 1 point, so that it widens none; its texts don't wrap and reach over the row.
  const wide = { columns: [{ width: 1, noWrap: true, stack: legend }], margin: [-nameStart(digits), 0, 0, 0] }
  const last = [quantity, gap, { stack: [name, wide] } as TableCell, provider]
  return {
    table: { ...table, table: { ...table.table, body: [...rows, last] } },
    rowCount,
    height: height + legendHeight,
  }
}

/** Identity of whoever brings a whole row; null where nobody does. Rows are added up only under one provider, or none. */
export function singleProvider(item: GearItem): string | null {
  const assignments = assignmentsOf(item)
  if (assignments.length > 1 || isSplit(item)) return null
  return assignments[0] ? pdfProviderKey(assignments[0]) : ''
}

const setNameHeight = 13

/** The name of a gear set stands in the row of its first item, so that no page ends with it. */
function withSetName(
  [quantity = '', gap = '', name = '', provider = '']: TableCell[],
  setName: string,
  color: string,
) {
  const lowered = (cell: TableCell) => ({ stack: [cell], margin: [0, setNameHeight, 0, 0] }) as TableCell
  const title = {
    text: pdfRuns(setName),
    bold: true,
    fontSize: 8,
    color,
    margin: [0, 0, 0, setNameHeight - 9.2],
  }
  return [lowered(quantity), gap, { stack: [title, name] } as TableCell, lowered(provider)]
}

/** What a category's name leaves open: a department other than the camera's, or the camera of dated gear. */
function captionOf(printed: PrintedCategory, { showsDepartments, t }: ListContext): string {
  const { category } = printed
  if (category.packageCardId) return trimmedText(category.packageCardLabel)
  const department = showsDepartments && departmentOf(printed)
  const caption = department && department !== 'camera' ? t(`project.departments.${department}`) : ''
  return caption === category.name ? '' : caption
}

/** The provider above its first category: both stay on one page. */
function withGroup(header: HeaderCell, { name, contact }: PdfGroup, { theme }: ListContext): TableCell {
  const reach = contactLine(contact)
  const title: Content = {
    text: [
      ...pdfRuns(printableText(name), { fontSize: 13 }),
      ...pdfRuns(reach && `   ${reach}`, { fontSize: 8, bold: false, color: theme.muted }),
    ],
    margin: [0, 10, 0, 4],
  }
  const { colSpan, style, color, ...category } = header
  return { colSpan, style, color, stack: [title, category] }
}

type HeaderCell = ReturnType<typeof headerCell>

function headerCell(printed: PrintedCategory, context: ListContext) {
  const { category } = printed
  const { theme, locale } = context
  const name = printableText(category.name) || '–'
  const period = categoryPeriod(category, locale)
  const caption = captionOf(printed, context)
  return {
    colSpan: 4,
    style: 'categoryHeader',
    color: theme.category,
    text: [
      ...pdfRuns(name),
      ...pdfRuns(period && ` (${period})`, { fontSize: 9, bold: false }),
      ...pdfRuns(caption && `   ${caption.toLocaleUpperCase(locale)}`, {
        ...capitals(6.5),
        bold: false,
        color: theme.muted,
      }),
    ],
  }
}

export function categoryPeriod(
  { startDate, endDate, dateMode, specificDates }: Category,
  locale: string,
): string {
  const days = dateMode === 'specific' && Array.isArray(specificDates) ? specificDates : []
  if (days.length) return days.map((day) => formatPdfDate(day, locale)).join(', ')
  const start = formatPdfDate(startDate, locale)
  const end = formatPdfDate(endDate, locale)
  return start && end && start !== end ? `${start} – ${end}` : start
}

const quantityWidth = (digits: number) => digitWidth * digits + 6
/** The distance from the left edge of the page's content to the names, with the spaces between the columns. */
const nameStart = (digits: number) => quantityWidth(digits) + 32

const headerHeight = 27.5
const groupHeight = 30
const lineLength = 80

/** An estimate, to decide what stays together on a page. */
function heightOf(item: GearItem, { options }: ListContext): number {
  const length = (item.name?.length ?? 0) + itemDetails(item).length + 12
  const lines = Math.max(Math.ceil(length / lineLength), assignmentsOf(item).length, 1)
  const badges = item.cameraAssignment || item.cameraAssignments?.length ? 1 : 0
  const alternative = alternativeText(item) ? 10 : 0
  return 4 + 10.1 * lines + badges + alternative + 10 * componentsOf(item, options.ownedGear).length
}
