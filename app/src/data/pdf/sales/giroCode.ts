/*
 * Writes a bank transfer as the text of a GiroCode. A reader knows each value by the line it
 * stands on, so order and number of the lines must stay.
 */
import { electronicFormatIBAN, isValidIBAN } from 'ibantools'

interface Transfer {
  recipient: string
  iban?: string | undefined
  bic?: string | undefined
  currency?: string | undefined
  amount: number
  reference: string
}

/**
 * A line break inside a value would shift all lines after it.
 */
const oneLine = (text: string, longest: number) => text.replace(/\s+/g, ' ').trim().slice(0, longest)

/** What a customer's telephone reads to fill in the transfer; null where a bank would refuse it. */
export function giroCodeOf({ recipient, iban, bic, currency = 'EUR', amount, reference }: Transfer) {
  const account = electronicFormatIBAN(iban ?? '') ?? ''
  // Sums under one cent or above the limit give no code.
  const isPayable = currency === 'EUR' && amount >= 0.01 && amount <= 999_999_999.99
  if (!isPayable || !recipient.trim() || !isValidIBAN(account)) return null
  return [
    'BCD',
    '002',
    '1',
    'SCT',
    (bic ?? '').replace(/\s/g, '').toUpperCase(),
    oneLine(recipient, 70),
    account,
    `EUR${amount.toFixed(2)}`,
    '',
    '',
    oneLine(reference, 140),
  ].join('\n')
}
