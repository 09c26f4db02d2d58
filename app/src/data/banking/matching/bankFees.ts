/*
 * Tells bank charges from other payments by sign, size and wording, and builds an expense from
 * such a line. Wording that names a charge outright is accepted up to the higher limit, vaguer
 * wording only up to the lower one. The conversion doesn't test the line again, so that is up to
 * its caller.
 */
import { buildExpense } from '@/data/billing'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import { isRecord } from '@/shared/utils/plain'

const strong =
  /kontof(ü|ue)hr|kontogeb(ü|ue)hr|bank(geb(ü|ue)hr|spesen)|kontoentgelt|entgelta(brechnung|bschluss)|rechnungsabschluss|preisabschluss|abschlussposten|abrechnung [\d.]+ siehe anlage|abschluss per|sollzins|account (maintenance )?fee|bank fee|monthly fee|tenue de compte/i

const fee = '(?:geb(?:ü|ue)hr(?:en)?|entgelte?|provision|fees?|charges?)'
/**
 * The lookarounds ask for no letter on either side, so "coffee" doesn't count as a fee. `\b`
 * wouldn't do, as it takes "ü" for the edge of a word.
 */
const inWords = (pattern: string) => new RegExp(`(?<!\\p{L})${pattern}(?!\\p{L})`, 'iu')
const anyFee = inWords(`\\p{L}*${fee}`)
const feeAlone = inWords(fee)
/** What banks charge for: parking, shipping and festivals have fees, too. */
const feeOfBank = inWords(
  `(?:tan|atm|transaction|(?:konto|karten?|girocard|(?:ü|ue)berweisung|buchungsposten|ausland|fremdw|r(?:ü|ue)cklastschrift|geldautomat)\\p{L}*)[ -]*${fee}`,
)
const bank = /bank|sparkasse|(?<!\p{L})(?:girocard|kreditkarte|dkb|ing|n26|revolut|wise|qonto)(?!\p{L})/iu

/** A smaller sum may be a fee of the bank where its text is about one, or names nobody else. */
const isSoft = (text: string, counterparty: unknown): boolean =>
  feeOfBank.test(text) || (counterparty ? bank.test(text) && anyFee.test(text) : feeAlone.test(text))

type Fee = Pick<BankTransaction, 'amount'> & Partial<BankTransaction>

/** Whether the bank took this money for itself. A large sum is none, whatever its text says. */
export function isBankFee(line: unknown, { maxAbsAmount = 100, softMaxAbs = 25 } = {}): boolean {
  if (!isRecord(line)) return false
  const amount = Number(line.amount)
  if (!Number.isFinite(amount) || amount >= 0) return false
  const text = `${line.purposeText ?? ''} ${line.counterparty ?? ''}`
  // By default, -60 with "Rechnungsabschluss" is a fee, while -60 with "transaction fee" is over
  // 25 and is none.
  if (strong.test(text)) return -amount <= maxAbsAmount
  return -amount <= softMaxAbs && isSoft(text, line.counterparty)
}

/**
 * Includes the prefix put before the text.
 */
const longestDescription = 140

export function bankFeeToExpense(
  line: Fee,
  { currentUid, categoryId }: { currentUid: string; categoryId?: string | undefined },
): Expense {
  // A name of mere spaces becomes '', and the expense then gets no vendor.
  const vendor = line.counterparty?.trim()
  const text = line.purposeText?.trim() || vendor || 'Bankgebühr'
  return buildExpense(
    {
      kind: 'manual',
      amountOriginal: Math.abs(line.amount),
      currencyOriginal: line.currency || 'EUR',
      taxRate: 0,
      occurredAt: line.bookingDate || line.valueDate || undefined,
      categoryId,
      description: `Bankgebühr: ${text}`.slice(0, longestDescription),
      ...(vendor && { vendor }),
      autoSource: 'bankFee',
      sourceTransactionId: line.id,
    },
    { currentUid },
  )
}
