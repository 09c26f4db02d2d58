/*
 * Turns the differences between two states of a project into pdfmake content: a row below a
 * modified item, a recoloured category title, and a legend with the counts. The three builders
 * don't call one another and keep no state; what they share is the set of colours, so that rows
 * and titles match the legend. Each has an answer for "nothing to show" (null, the cell as it
 * came, an empty list), which callers must expect. Text that is put together here goes through
 * `pdfRuns`, because signs such as "→" and "■" need another font than the letters.
 */
import type { Column, Content, TableCell } from 'pdfmake/interfaces'
import type { CategoryChange, FieldChange, ProjectDiff } from '@/data/projects'
import { formatQuantity } from '@/shared/utils/quantity'
import { formatSum } from '@/shared/utils/readAmount'
import type { PrintContext } from './gearList/printContext'
import { pdfRuns } from './pdfText'
import type { PdfLookUp } from './snapshotTypes'

export const DIFF_COLORS = { added: '#15803d', modified: '#1d4ed8', removed: '#dc2626' } as const

/**
 * English words for when `translate` finds none. A field without an entry is labelled with its own
 * key.
 */
const fieldLabels: Record<string, string> = {
  name: 'Name',
  quantity: 'Qty',
  details: 'Details',
  status: 'Status',
  providers: 'Provider',
  price: 'Price a day',
  category: 'Category',
}

type FieldChanges = Readonly<Record<string, Partial<FieldChange> | undefined>>

/** The row below a modified item that tells what changed; none when there is nothing to tell. */
export function buildDiffAnnotationRow(
  changes: FieldChanges | null | undefined,
  { translate, locale, options }: Pick<PrintContext, 'translate' | 'locale' | 'options'>,
): TableCell[] | null {
  // Only an empty text and null become a dash; 0 is a value and is written as one. Undefined never
  // gets here, as such changes are left out below.
  const show = (field: string, value: unknown) => {
    if (value === '' || value === null) return '—'
    if (field === 'price') return formatSum(Number(value), locale)
    return field === 'status' ? translate(`status.${value}`, String(value)) : formatQuantity(value, locale)
  }
  const parts = Object.entries(changes ?? {}).flatMap(([field, change]) => {
    // Both sides must be there to be compared. Null counts as there: from null to 2 reads "Qty: —
    // → 2".
    if (change?.from === undefined || change.to === undefined) return []
    const label = translate(`diff.field.${field}`, fieldLabels[field] ?? field)
    // Two houses can have one name, and without their column nobody shall read any.
    if (field === 'providers' && (options.showProviders === false || change.from === change.to))
      return [`${label}: ${translate('diff.field.changed', 'changed')}`]
    return [`${label}: ${show(field, change.from)} → ${show(field, change.to)}`]
  })
  if (!parts.length) return null
  // In the order left, top, right, bottom: without lines, the row reads as part of the item above
  // it.
  const border: [boolean, boolean, boolean, boolean] = [false, false, false, false]
  const style = { fontSize: 7, italics: true, color: DIFF_COLORS.modified }
  // Four cells for a table of four columns. The last one is empty but must stay: pdfmake wants a
  // placeholder for each column that a `colSpan` covers.
  return [
    { text: '', border },
    { text: '', border },
    { text: pdfRuns(`  ${parts.join(', ')}`, style), ...style, colSpan: 2, border, margin: [8, -2, 0, 0] },
    {},
  ]
}

type HeaderCell = { text?: unknown; [property: string]: unknown }

/**
 * Brings the text of a cell into one form, a list of runs that can be spread: "Light" becomes one
 * run with that text, a missing text one empty run, and plain strings within a list are wrapped
 * singly.
 */
const runsOf = (text: unknown): HeaderCell[] =>
  (Array.isArray(text) ? text : [text ?? '']).map((part) =>
    typeof part === 'object' && part !== null ? (part as HeaderCell) : { text: String(part) },
  )

/** The title cell of a category in the colour of its change. */
export function buildCategoryDiffHeader<T extends HeaderCell>(
  headerCell: T,
  change: CategoryChange | null | undefined,
  translate: PdfLookUp,
): T {
  if (!change) return headerCell
  const color = DIFF_COLORS[change.type === 'renamed' ? 'modified' : change.type]
  const decoration = change.type === 'removed' ? { decoration: 'lineThrough' } : {}
  // Stays empty for a removed category, which is struck through instead, so that no empty brackets
  // are printed. One renamed from "Light" gets " (was: Light)".
  const remark =
    change.type === 'added'
      ? translate('diff.category.new', 'NEW')
      : change.type === 'renamed'
        ? `${translate('diff.category.was', 'was')}: ${change.oldName}`
        : ''
  // The colour comes after the run's own properties, so it replaces a colour that the run already
  // had.
  const title = runsOf(headerCell.text).map((run) => ({ ...run, color, ...decoration }))
  const remarkRuns = remark ? pdfRuns(` (${remark})`, { fontSize: 7, italics: true, bold: false, color }) : []
  return { ...headerCell, color, ...decoration, text: [...title, ...remarkRuns] }
}

/** How much changed, and what the colours mean. */
export function buildDiffLegend(
  summary: Partial<ProjectDiff['summary']> | null | undefined,
  baselineVersion: number | null | undefined,
  translate: PdfLookUp,
): Content[] {
  const { added = 0, modified = 0, removed = 0 } = summary ?? {}
  // Missing counts are 0, so no summary and a summary without changes both leave the legend out.
  if (added + modified + removed === 0) return []
  // Asks for the type and not for truth, so that version 0 is still named.
  const title =
    typeof baselineVersion === 'number'
      ? translate('diff.legend.title', 'Changes since v{version}:').replace('{version}', `${baselineVersion}`)
      : translate('diff.legend.titleGeneric', 'Changes since last export:')
  // Three added items read "■ +3 Added". Once there is any change, kinds with a count of 0 are
  // listed too.
  const entry = (color: string, sign: string, count: number, label: string): Column => ({
    width: 'auto',
    text: [
      ...pdfRuns('■ ', { fontSize: 10, color }),
      ...pdfRuns(`${sign}${count} ${label}`, { fontSize: 7.5 }),
    ],
  })
  return [
    {
      canvas: [{ type: 'line', x1: 0, y1: 0, x2: 515, y2: 0, lineWidth: 0.5, lineColor: '#ccc' }],
      margin: [0, 12, 0, 6],
    },
    { text: pdfRuns(title), bold: true, fontSize: 8, margin: [0, 0, 0, 3] },
    {
      columnGap: 20,
      columns: [
        entry(DIFF_COLORS.added, '+', added, translate('diff.legend.added', 'Added')),
        entry(DIFF_COLORS.modified, '~', modified, translate('diff.legend.modified', 'Modified')),
        entry(DIFF_COLORS.removed, '-', removed, translate('diff.legend.removed', 'Removed')),
      ],
    },
  ]
}
