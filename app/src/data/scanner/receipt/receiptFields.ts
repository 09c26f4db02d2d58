export interface Found<T> {
  value: T
  /** How sure the value is, from 0 to 1. Below 0.7 a person should look, from 0.85 on it is all but sure. */
  confidence: number
}

export interface TaxLine {
  ratePercent: number
  taxAmount: number
  /** Unknown where only a rate of 0 is printed. */
  netAmount?: number
}

/** What was read off a receipt; what wasn't found is missing. */
export interface ReceiptFieldExtraction {
  vendor?: Found<string>
  /** What was paid, tax included. */
  amount?: Found<number>
  /** The currency as a code such as "EUR". */
  currency?: Found<string>
  /** The tax rate in percent; with several, the one that most of the tax belongs to. */
  taxRate?: Found<number> & { taxLines?: TaxLine[] }
  date?: Found<string>
  /** The day until which a bill is to be paid. Only an AI finds it. */
  dueDate?: Found<string>
  receiptNumber?: Found<string>
  paymentMethod?: Found<'bank' | 'cash'>
}
