import { checkTotal } from './checkTotal'
import { detectPaymentMethod } from './detectPaymentMethod'
import { extractCurrency } from './extractCurrency'
import { extractReceiptDate } from './extractReceiptDate'
import { extractReceiptNumber } from './extractReceiptNumber'
import { extractTaxRate, findTaxLines, fitTaxLines } from './extractTaxRate'
import { extractTotalAmount } from './extractTotalAmount'
import { extractVendor } from './extractVendor'
import { findMisreadRate } from './findMisreadRate'
import { isTaxedAbroad } from './isTaxedAbroad'
import type { ReceiptFieldExtraction, TaxLine } from './receiptFields'

export interface ReceiptReaderOptions {
  /** Names and address lines of the user, who is never the vendor. */
  ownNames?: readonly string[]
  /** Whom the user has paid before. */
  knownVendors?: readonly string[]
  /** Where the business is that has paid: it gets no VAT of other countries back. */
  country?: string
}

/** What seems to bear no tax may only have lost its rate. */
function withMisreadRate(taxLines: TaxLine[] | null, lines: readonly string[]): TaxLine[] | null {
  const rest = taxLines?.at(-1)
  if (!taxLines || rest?.ratePercent !== 0) return taxLines
  const others = taxLines.slice(0, -1)
  const misread = findMisreadRate(
    rest.netAmount ?? 0,
    lines,
    others.map(({ ratePercent }) => ratePercent),
  )
  return misread ? [...others, misread].sort((a, b) => b.ratePercent - a.ratePercent) : taxLines
}

function readTax(text: string, lines: string[], gross?: number): ReceiptFieldExtraction['taxRate'] {
  const rate = extractTaxRate(text, lines)
  if (gross === undefined) return rate
  if (!rate) {
    const misread = findMisreadRate(gross, lines)
    return misread && { value: misread.ratePercent, confidence: 0.6 }
  }
  const { taxLines = findTaxLines(lines), ...main } = rate
  const [only] = taxLines
  // One rate for the whole receipt claims too much where its tax belongs to a part: another rate wasn't read.
  const isWhole = !only || Math.abs((gross * main.value) / (100 + main.value) - only.taxAmount) < 0.02
  if (!rate.taxLines && isWhole) return rate
  const fitted = withMisreadRate(fitTaxLines(taxLines, gross), lines)
  const confidence = rate.taxLines && fitted ? main.confidence : Math.min(main.confidence, 0.5)
  return { ...main, confidence, ...(fitted && { taxLines: fitted }) }
}

/** A heading of its own: a shop may also credit points. */
const creditNote =
  /^\W*(?:gutschrift|rechnungskorrektur|stornorechnung|credit note|refund)\W*(?:(?:nr|no|#)\b.*)?$/imu

/** What somebody gets back is less than nothing. */
function turnRound({ amount, taxRate, ...others }: ReceiptFieldExtraction): ReceiptFieldExtraction {
  const turned = taxRate?.taxLines?.map(({ ratePercent, taxAmount, netAmount = 0 }) => ({
    ratePercent,
    taxAmount: -taxAmount,
    netAmount: -netAmount,
  }))
  return {
    ...others,
    ...(amount && { amount: { ...amount, value: -amount.value } }),
    ...(taxRate && { taxRate: { ...taxRate, ...(turned && { taxLines: turned }) } }),
  }
}

/** Of whatever other countries charge nothing comes back: no rate that was misread, or not at all, makes that less sure. */
const untaxedHere = { value: 0, confidence: 0.85 }

/** What is left of the fields for the books of the business. */
function forBooks(
  fields: ReceiptFieldExtraction,
  text: string,
  { country }: ReceiptReaderOptions,
): ReceiptFieldExtraction {
  const isRead = !!(fields.amount || fields.taxRate)
  const own = isRead && isTaxedAbroad(text, country) ? { ...fields, taxRate: untaxedHere } : fields
  return creditNote.test(text) ? turnRound(own) : own
}

function readFields(
  text: string,
  { ownNames = [], knownVendors = [] }: ReceiptReaderOptions,
): ReceiptFieldExtraction {
  if (!text.trim()) return {}
  const lines = text.split(/\r?\n/)
  const labelled = extractTotalAmount(lines)
  const total = labelled && checkTotal(labelled, lines)
  const currency = extractCurrency(text, total?.line)
  const found: ReceiptFieldExtraction = {
    vendor: extractVendor(lines, ownNames, knownVendors),
    amount: total && { value: total.value, confidence: total.confidence },
    currency,
    taxRate: readTax(text, lines, total?.value),
    date: extractReceiptDate(text, currency?.value),
    receiptNumber: extractReceiptNumber(text),
    paymentMethod: detectPaymentMethod(text),
  }
  return Object.fromEntries(Object.entries(found).filter(([, field]) => field))
}

/** Reads the fields of an expense off the text of a receipt, on this device alone. */
export function extractReceiptFields(
  text: unknown,
  options: ReceiptReaderOptions = {},
): ReceiptFieldExtraction {
  if (typeof text !== 'string') return {}
  return forBooks(readFields(text, options), text, options)
}

/** What reads receipts by a model of the user's choice. */
export interface ReceiptAi {
  receiptScanAvailable?: boolean
  extractReceipt?: (receipt: {
    text: string
    imageBase64?: string
    imageMediaType?: string
    signal?: AbortSignal | undefined
  }) => Promise<ReceiptFieldExtraction | null | undefined>
}

interface SmartOptions extends ReceiptReaderOptions {
  ai?: ReceiptAi | null
  imageBase64?: string
  imageMediaType?: string
  signal?: AbortSignal | undefined
}

/** One rate for the whole receipt would claim too much where the receipt itself prints several. */
const withAllRates = (own: ReceiptFieldExtraction, said: ReceiptFieldExtraction): ReceiptFieldExtraction => ({
  ...own,
  ...said,
  ...(own.taxRate?.taxLines &&
    !said.taxRate?.taxLines &&
    (said.amount ?? own.amount)?.value === own.amount?.value && { taxRate: own.taxRate }),
})

/** Asks the user's AI where it is switched on; what it doesn't know, or when it fails, the rules above answer. */
export async function extractReceiptFieldsSmart(
  text: unknown,
  { ai, imageBase64, imageMediaType, signal, ...options }: SmartOptions = {},
): Promise<ReceiptFieldExtraction> {
  const known = typeof text === 'string' ? text : ''
  if (ai?.receiptScanAvailable !== true || typeof ai.extractReceipt !== 'function')
    return extractReceiptFields(known, options)
  try {
    const said = await ai.extractReceipt({ text: known, imageBase64, imageMediaType, signal })
    // Models answer amounts without a sign.
    return forBooks(withAllRates(readFields(known, options), said ?? {}), known, options)
  } catch {
    return extractReceiptFields(known, options) // Offline, no credit: the form is filled all the same.
  }
}
