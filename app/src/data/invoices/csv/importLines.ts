/*
 * Reads and checks one row of the table of lines, and holds the fault type and cell readers that
 * the other imports share. Whatever a cell check throws is turned into a `RowError` with field and
 * reason, so a caller can report the row and go on with the next.
 */
import type { InvoiceLineItem } from '@/data/records/invoices'
import { assertLineItemKind, assertUnit, type InvoiceValidationError } from '../closedLists'
import { cleanCell } from './cleanCell'
import { readCsvNumber } from './parseCsvStrict'

export const lineColumns = [
  'invoiceTempId',
  'position',
  'kind',
  'description',
  'quantity',
  'unit',
  'unitPrice',
  'taxRate',
  'lineDiscountPct',
  'productSku',
] as const
/**
 * The other columns may be absent: kind and unit have defaults, and description, discount and
 * product number may stay empty.
 */
export const neededLineColumns = ['invoiceTempId', 'position', 'quantity', 'unitPrice', 'taxRate'] as const

/**
 * The two extra fields serve only to join the line to its invoice and product; they don't end up
 * in the finished line item.
 */
export type ImportedLine = Omit<InvoiceLineItem, 'id'> & { invoiceTempId: string; productSku?: string }

/** What is wrong with a cell; the screen has the words. */
export type RowFault =
  'missing' | 'noNumber' | 'noDate' | 'noCountry' | 'notListed' | 'outOfRange' | 'twice' | 'noInvoice'

/** Which cell is wrong, and why. */
export interface CellFault {
  field: string
  reason: RowFault
  /** All that the cell may say, where that is a closed list. */
  allowed?: readonly string[] | undefined
}

/** A cell that can't be taken over. */
export class RowError extends Error implements CellFault {
  readonly field: string
  readonly reason: RowFault
  readonly allowed: readonly string[] | undefined
  constructor(field: string, message: string, reason: RowFault, allowed?: readonly string[]) {
    super(message)
    this.field = field
    this.reason = reason
    this.allowed = allowed
  }
}

type Row = Readonly<Record<string, string | undefined>>

/**
 * An empty or absent cell gives null and leaves it to the caller whether that is a fault;
 * unreadable text throws.
 */
export function numberOf(row: Row, field: string): number | null {
  try {
    return readCsvNumber(row[field], field)
  } catch (error) {
    throw new RowError(field, (error as Error).message, 'noNumber')
  }
}

function neededNumber(row: Row, field: string, isFine: (value: number) => boolean, range: string): number {
  const value = numberOf(row, field)
  // Compared with null, because 0 is a value: a price or tax rate of 0 is fine.
  if (value === null) throw new RowError(field, `${field} is required`, 'missing')
  if (!isFine(value)) throw new RowError(field, `${field} must be ${range} — got ${value}`, 'outOfRange')
  return value
}

/** Runs one of the checks for closed lists, whose own message names all that is allowed. */
export function listed(
  field: string,
  value: string,
  assert: (value: unknown) => void,
  fault: RowFault = 'notListed',
): string {
  try {
    // The check speaks only by throwing; a value that passes is returned unchanged.
    assert(value)
    return value
  } catch (error) {
    const { message, allowed } = error as InvoiceValidationError
    throw new RowError(field, message, fault, allowed)
  }
}

export function readLine(row: Row): ImportedLine {
  const invoiceTempId = cleanCell(row.invoiceTempId)
  if (!invoiceTempId) throw new RowError('invoiceTempId', 'invoiceTempId is required', 'missing')
  // An empty position becomes 0 and so fails the next check, reported as "outOfRange" and not as
  // "missing".
  const position = numberOf(row, 'position') ?? 0
  if (!Number.isInteger(position) || position < 1)
    throw new RowError('position', 'position must be a positive integer', 'outOfRange')
  const kind = listed('kind', cleanCell(row.kind) || 'freeform', assertLineItemKind)
  const quantity = neededNumber(row, 'quantity', (value) => value > 0, 'above 0')
  const unit = listed('unit', cleanCell(row.unit) || 'pcs', assertUnit)
  const unitPrice = neededNumber(row, 'unitPrice', (value) => value >= 0, '0 or more')
  const taxRate = neededNumber(row, 'taxRate', (value) => value >= 0 && value <= 100, '0..100')
  // Empty and 0 mean the same: the line then gets no discount fields at all.
  const discount = numberOf(row, 'lineDiscountPct') ?? 0
  if (discount < 0 || discount > 100)
    throw new RowError('lineDiscountPct', 'lineDiscountPct must be 0..100', 'outOfRange')
  const productSku = cleanCell(row.productSku)
  // The position is still the one from the file; it is renumbered when the line joins its draft.
  return {
    invoiceTempId,
    position,
    kind: kind as ImportedLine['kind'],
    quantity,
    unit,
    unitPrice,
    taxRate,
    description: cleanCell(row.description),
    manualOverride: true,
    ...(discount > 0 && { lineDiscountType: 'percent', lineDiscountValue: discount }),
    ...(productSku && { productSku }),
  }
}
