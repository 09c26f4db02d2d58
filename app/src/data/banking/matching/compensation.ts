import type { BankTransaction } from '@/data/records/bankTransactions'

/**
 * What insurers write above the money for a broken lens. Their name alone says nothing: they have films made, too. Nor does
 * every "-entschädigung": that of somebody's time is pay.
 */
const words =
  /(?<!\p{L})(?:(?:versicherungs|schaden)s?[- ]?(?:leistung|entsch(?:ä|ae)digung|regulierung|zahlung)|schadens?ersatz(?:leistung|zahlung)?|schadens?[- ]?(?:fall|nummer|nr)|schaden (?:vom|\d[\d./-]*)|insurance (?:claim|settlement|payout|compensation)|claims? (?:settlement|payment|number|no|ref)|(?:settlement|payment) of claim)(?!\p{L})/iu

/** Whether money makes up for a damage, as that of an insurer does: nobody sold anything for it, so it has no VAT in it. */
export const isForDamage = ({ purposeText }: Pick<BankTransaction, 'purposeText'>): boolean =>
  words.test(purposeText ?? '')
