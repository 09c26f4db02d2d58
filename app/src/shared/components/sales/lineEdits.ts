import { lineNet } from '@common/sales/totals'
import type { InvoiceLineItem } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'

/** A line as the table shows it. Those of quotes may be something else than a position that counts. */
export interface SalesLine extends InvoiceLineItem {
  /** The customer chooses one of a group, or adds an option; texts have no price, and a subtotal adds up what counts. */
  part?: 'alternative' | 'optional' | 'subtotal' | 'freetext'
  group?: string
  /** Units and days of own gear that is rented: the quantity is their product. */
  units?: number
  days?: number
  /** The customer has taken the line. */
  isChosen?: boolean
}

type Lines = readonly SalesLine[]

/** Makes the new lines from those that stand at that moment: another device may have changed some. */
export interface LineEdit {
  (lines: Lines): SalesLine[]
  /** Typing there is one step to undo, though the first letter changes more than the next. */
  field?: string
}

const numbered: LineEdit = (lines) =>
  lines.map((line, index) => (line.position === index + 1 ? line : { ...line, position: index + 1 }))

/** A line that somebody has edited no longer follows its source. */
export function changeLine(id: string, patch: Partial<SalesLine>): LineEdit {
  const edit = (lines: Lines) =>
    numbered(
      lines.map((line) => {
        if (line.id !== id) return line
        const next = { ...line, ...patch, manualOverride: true }
        return { ...next, lineNet: lineNet(next) }
      }),
    )
  return Object.assign(edit, { field: `${id}/${Object.keys(patch)}` })
}

export function newLine(fields: Partial<SalesLine>): SalesLine {
  const line: SalesLine = {
    kind: 'freeform',
    quantity: 1,
    unit: 'pcs',
    unitPrice: 0,
    taxRate: 19,
    manualOverride: true,
    ...fields,
    id: generateId(),
  }
  return { ...line, lineNet: lineNet(line) }
}

export const addLine =
  (line: SalesLine): LineEdit =>
  (lines) =>
    numbered([...lines, line])

export const removeLine =
  (id: string): LineEdit =>
  (lines) =>
    numbered(lines.filter((line) => line.id !== id))

/** Moves a line one place up (-1) or down. */
export const moveLine =
  (id: string, by: -1 | 1): LineEdit =>
  (lines) => {
    const from = lines.findIndex((line) => line.id === id)
    const line = lines[from]
    const to = Math.min(lines.length - 1, Math.max(0, from + by))
    return numbered(line ? lines.toSpliced(from, 1).toSpliced(to, 0, line) : lines)
  }
