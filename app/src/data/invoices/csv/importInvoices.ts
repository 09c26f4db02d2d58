/*
 * Reads a table of invoices, and optionally one of line items, into drafts with totals, and
 * collects what could not be taken over. Each invoice row is checked and built on its own, so one
 * faulty row costs only itself, while a missing needed column keeps all rows of its table from
 * being read. The lines are read in the same way and then matched to the invoices that passed,
 * because only these can own lines. Totals come last, once a draft has its lines.
 */
import type { CustomerSnapshot, Invoice, InvoiceLineItem, TaxTreatment } from '@/data/records/invoices'
import { parseGermanOrIsoDate } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import { currencyCode } from '@/shared/utils/parseAmount'
import {
  assertCountryCode,
  assertCurrency,
  assertCustomerLanguage,
  assertCustomerType,
  assertTaxTreatment,
  InvoiceValidationError,
} from '../closedLists'
import { computeDueDate, PAYMENT_TERMS } from '../dueDate'
import { buildInvoiceRecord, withTotals } from '../invoiceRecord'
import { cleanCell } from './cleanCell'
import {
  type CellFault,
  type ImportedLine,
  lineColumns,
  listed,
  neededLineColumns,
  numberOf,
  RowError,
  readLine,
} from './importLines'
import { parseCsvStrict, parseCsvWithFigures, unreadColumns } from './parseCsvStrict'

/**
 * Any heading outside this list is reported as unread if its column has content, so a column that
 * the code below starts to read has to be added here too.
 */
export const invoiceColumns = [
  'tempId',
  'customerName',
  'customerEmail',
  'customerStreet',
  'customerPostalCode',
  'customerCity',
  'customerCountryCode',
  'customerVatId',
  'customerNumber',
  'customerType',
  'customerLanguage',
  'invoiceDate',
  'dueDate',
  'paymentTermsPreset',
  'serviceStart',
  'serviceEnd',
  'taxTreatment',
  'currency',
  'customerReference',
  'globalDiscountPercent',
  'skontoPercent',
  'skontoDays',
  'tags',
  'notes',
] as const
/**
 * Only these headings must be present. The other columns may be absent, and then count as empty
 * cells in each row.
 */
const neededColumns = ['tempId', 'customerName'] as const

interface ImportError extends CellFault {
  rowIndex: number
  message: string
}

export type InvoiceDraft = Invoice & { tempId: string; lineItems: InvoiceLineItem[] }

export interface InvoiceCsvImport {
  drafts: InvoiceDraft[]
  invoiceErrors: ImportError[]
  lineItemErrors: ImportError[]
  headerErrors: string[]
  /** Headings of columns that say something, and that nobody has read, such as a discount under another name. */
  unread?: string[]
}

type Row = Readonly<Record<string, string>>

/**
 * An empty cell is null, which is no fault; text that can't be read as a date is one.
 */
function dayOf(row: Row, field: string): string | null {
  const text = cleanCell(row[field])
  if (!text) return null
  const day = parseGermanOrIsoDate(text)
  if (!day) throw new RowError(field, `${field}: no date — got ${JSON.stringify(text)}`, 'noDate')
  return day
}

/** A percentage off the whole invoice. */
export function checkGlobalDiscount(value: number): void {
  const fail = (code: string, message: string) => {
    throw new InvoiceValidationError(message, code, 'globalDiscount.value')
  }
  // `fail` throws, so this has to come first: NaN is neither below 0 nor above 100 and would pass
  // both comparisons that follow.
  if (!Number.isFinite(value)) fail('INVALID_GLOBAL_DISCOUNT_VALUE', 'globalDiscount.value must be a number')
  if (value < 0) fail('GLOBAL_DISCOUNT_NEGATIVE', `globalDiscount.value must be ≥ 0 — got ${value}`)
  if (value > 100) {
    fail(
      'GLOBAL_DISCOUNT_PERCENT_OVER_100',
      `globalDiscount.value must be ≤ 100 when type='percent' — got ${value}`,
    )
  }
}

/**
 * Both ends of each range are allowed: 0 and 50 percent, 1 and 365 days.
 */
export function checkSkonto({ percent, withinDays }: { percent: number; withinDays: number }): void {
  const fail = (field: string, code: string, message: string) => {
    throw new InvoiceValidationError(message, code, field)
  }
  if (!Number.isFinite(percent))
    fail('skonto.percent', 'INVALID_SKONTO_PERCENT', 'skonto.percent must be a number')
  if (percent < 0 || percent > 50) {
    fail(
      'skonto.percent',
      'SKONTO_PERCENT_OUT_OF_RANGE',
      `skonto.percent must be between 0 and 50 — got ${percent}`,
    )
  }
  if (!Number.isFinite(withinDays))
    fail('skonto.withinDays', 'INVALID_SKONTO_DAYS', 'skonto.withinDays must be a number')
  // 7.5 days lies within the range but is refused here, as it is no whole number.
  if (!Number.isInteger(withinDays) || withinDays < 1 || withinDays > 365) {
    fail(
      'skonto.withinDays',
      'SKONTO_DAYS_OUT_OF_RANGE',
      `skonto.withinDays must be an integer between 1 and 365 — got ${withinDays}`,
    )
  }
}

/**
 * Only the name is required. Empty cells for country, type and language fall back to DE, business
 * and de, while a filled cell must be on its list. VAT id and customer number get no key at all
 * when empty.
 */
function customerOf(row: Row): CustomerSnapshot {
  const text = (field: string) => cleanCell(row[field])
  const name = text('customerName')
  if (!name) throw new RowError('customerName', 'customerName is required', 'missing')
  // In upper case before the check, so "de" is looked up as "DE".
  const country = text('customerCountryCode').toUpperCase() || 'DE'
  const type = text('customerType') || 'business'
  const language = text('customerLanguage') || 'de'
  return {
    name,
    email: text('customerEmail'),
    street: text('customerStreet'),
    postalCode: text('customerPostalCode'),
    city: text('customerCity'),
    countryCode: listed('customerCountryCode', country, assertCountryCode, 'noCountry'),
    customerType: listed('customerType', type, assertCustomerType) as CustomerSnapshot['customerType'],
    customerLanguage: listed('customerLanguage', language, assertCustomerLanguage) as 'de' | 'en',
    ...(text('customerVatId') && { ustIdNr: text('customerVatId') }),
    ...(text('customerNumber') && { customerNumber: text('customerNumber') }),
  }
}

/**
 * Builds one draft, without lines yet, or throws at the first fault, so a row with several faults
 * reports one of them.
 */
function readInvoice(row: Row): InvoiceDraft {
  const text = (field: string) => cleanCell(row[field])
  const tempId = text('tempId')
  if (!tempId) throw new RowError('tempId', 'tempId is required', 'missing')
  // A row with a due date but no preset counts as "custom", so that its own date is used. With
  // neither, "net14" applies: an invoice of 2026-02-19 falls due on 2026-03-05.
  const preset = text('paymentTermsPreset') || (text('dueDate') ? 'custom' : 'net14')
  if (!PAYMENT_TERMS.includes(preset))
    throw new RowError(
      'paymentTermsPreset',
      `paymentTermsPreset must be one of ${PAYMENT_TERMS.join(', ')}`,
      'notListed',
      PAYMENT_TERMS,
    )
  const discount = numberOf(row, 'globalDiscountPercent')
  if (discount !== null) checkGlobalDiscount(discount)
  const percent = numberOf(row, 'skontoPercent')
  const withinDays = numberOf(row, 'skontoDays')
  // A percentage needs its days. Days without a percentage are no error: `skonto` is then simply
  // null.
  if (percent !== null && withinDays === null)
    throw new RowError('skonto.withinDays', 'skonto.withinDays must be a number', 'missing')
  const skonto = percent === null || withinDays === null ? null : { percent, withinDays }
  if (skonto) checkSkonto(skonto)
  const invoiceDate = dayOf(row, 'invoiceDate')
  const treatment = listed('taxTreatment', text('taxTreatment') || 'standard', assertTaxTreatment)
  // `sourcePayload` is split off, so the draft doesn't carry the payload that is assembled here
  // only to feed the builder.
  const { sourcePayload: _, ...draft } = buildInvoiceRecord({
    customerSnapshot: customerOf(row),
    paymentTermsPreset: preset,
    currency: listed('currency', currencyCode(text('currency')) || 'EUR', assertCurrency),
    tags: text('tags')
      .split(',')
      .map((tag) => tag.trim())
      .filter(Boolean),
    notes: text('notes') || null,
    invoicePayload: {
      invoice_date: invoiceDate,
      due_date: computeDueDate({ invoiceDate, preset, customDueDate: dayOf(row, 'dueDate') }),
      start_date: dayOf(row, 'serviceStart'),
      end_date: dayOf(row, 'serviceEnd'),
      tax_treatment: treatment as TaxTreatment,
    },
  })
  // A discount of 0 is stored as null, the same as an empty cell. `lineItems` stays empty until
  // `linesOf` fills it.
  return {
    ...draft,
    tempId,
    customerReference: text('customerReference').slice(0, 64) || null,
    globalDiscount: discount ? { type: 'percent', value: discount } : null,
    skonto,
    lineItems: [],
  }
}

/** Reads each row; those with a fault are told by their number, from 1. `places` has those of the good ones. */
function readRows<T extends object>(rows: readonly Row[], read: (row: Row) => T) {
  const good: T[] = []
  // Keyed by the record itself, because its index in `good` no longer matches the file once a row
  // before it has failed.
  const places = new Map<T, number>()
  const errors: ImportError[] = []
  rows.forEach((row, index) => {
    try {
      // Reading comes before storing, so a row that throws leaves nothing behind in `good` or
      // `places`.
      const record = read(row)
      good.push(record)
      places.set(record, index + 1)
    } catch (error) {
      // Takes in whatever was thrown, not just a `RowError`. The checks for discount and skonto
      // throw another class, and an error that brings no reason counts as "outOfRange".
      const { field = '', reason = 'outOfRange', message = '', allowed } = error as Partial<RowError>
      errors.push({ rowIndex: index + 1, field, message, reason, allowed })
    }
  })
  return { good, errors, places }
}

const missingColumns = (file: string, headers: readonly string[], needed: readonly string[]) =>
  needed.filter((name) => !headers.includes(name)).map((name) => `${file}: the column "${name}" is missing`)

/**
 * Picks the lines of one draft, sorts them by their position and numbers them anew from 1, so 5
 * and 9 become 1 and 2. Equal positions are no fault: they keep the order of the file. `filter`
 * makes a new array, so sorting doesn't disturb the list that the other drafts share.
 */
function linesOf(
  draft: InvoiceDraft,
  lines: readonly ImportedLine[],
  products: ReadonlyMap<string, string>,
): InvoiceLineItem[] {
  return lines
    .filter(({ invoiceTempId }) => invoiceTempId === draft.tempId)
    .sort((one, other) => (one.position ?? 0) - (other.position ?? 0))
    .map(({ invoiceTempId: _, productSku = '', ...line }, index) => {
      // A product number that the map doesn't know is no fault: the line stays, but without a
      // `productId`, and the number itself is dropped.
      const productId = products.get(productSku)
      return { ...line, ...(productId && { productId }), id: generateId(), position: index + 1 }
    })
}

interface ImportFiles {
  invoicesCsv?: unknown
  lineItemsCsv?: unknown
  /** The ids of products by their numbers. */
  products?: ReadonlyMap<string, string>
}

/** Two tables, joined by the `tempId` of the first, become drafts. A file that is no table throws. */
export function parseInvoiceCsvImport({
  invoicesCsv,
  lineItemsCsv,
  products = new Map(),
}: ImportFiles): InvoiceCsvImport {
  // Without text there is nothing to parse, so this is told as a header error; text that is no
  // proper table makes `parseCsvStrict` throw instead.
  if (typeof invoicesCsv !== 'string')
    return { drafts: [], invoiceErrors: [], lineItemErrors: [], headerErrors: ['invoicesCsv is required'] }
  const table = parseCsvStrict(invoicesCsv)
  const headerErrors = missingColumns('invoicesCsv', table.headers, neededColumns)
  // An id is noted before its row is read. A later row with the same id is therefore a duplicate
  // even if the first one turns out to be faulty.
  const seen = new Set<string>()
  const invoices = readRows(headerErrors.length ? [] : table.rows, (row) => {
    const tempId = cleanCell(row.tempId)
    // Rows without an id skip this test, so that `readInvoice` reports each as missing and not as
    // a duplicate.
    if (tempId && seen.has(tempId)) throw new RowError('tempId', `Duplicate tempId: "${tempId}"`, 'twice')
    seen.add(tempId)
    return readInvoice(row)
  })
  // An absent or blank file of lines is allowed: the drafts then have no lines, and no column is
  // reported as missing.
  const lineTable =
    typeof lineItemsCsv === 'string' && lineItemsCsv.trim()
      ? parseCsvWithFigures(lineItemsCsv, ['quantity', 'unitPrice'])
      : null
  const lineErrors = lineTable ? missingColumns('lineItemsCsv', lineTable.headers, neededLineColumns) : []
  const lines = readRows(lineErrors.length ? [] : (lineTable?.rows ?? []), readLine)
  // Holds only invoices that were read without fault, so the lines of a refused invoice are
  // reported as orphans too.
  const known = new Set(invoices.good.map(({ tempId }) => tempId))
  const orphans = lines.good.flatMap((line) =>
    known.has(line.invoiceTempId)
      ? []
      : {
          rowIndex: lines.places.get(line) ?? 0,
          field: 'invoiceTempId',
          reason: 'noInvoice' as const,
          message: `Orphan line: no invoice with tempId "${line.invoiceTempId}"`,
        },
  )
  const unread = [
    ...unreadColumns(table, invoiceColumns),
    ...(lineTable ? unreadColumns(lineTable, lineColumns) : []),
  ]
  // `unread` is left out altogether when there is nothing to tell. Totals are computed after the
  // lines are attached, since they depend on them. Among the line errors, faulty rows come first
  // and orphans after them, so the list as a whole is not sorted by row.
  return {
    ...(unread.length && { unread }),
    drafts: invoices.good.map((draft) =>
      withTotals({ ...draft, lineItems: linesOf(draft, lines.good, products) }),
    ),
    invoiceErrors: invoices.errors,
    lineItemErrors: [...lines.errors, ...orphans],
    headerErrors: [...headerErrors, ...lineErrors],
  }
}
