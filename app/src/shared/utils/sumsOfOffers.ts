/** What stands beside "Net", "Sum" or "Total" where they mean one: "Net 4x4" is grip, and a "Total station" measures. */
const besideSum = 'netto|brutto|net|gross|total|amount|sum|price|excl|incl|exkl|inkl|eur|usd|chf|gbp'

const words = [
  '(?:zwischen|gesamt|end|netto|brutto|rechnungs|angebots|auftrags)?(?:summe|betrag)',
  '(?:gesamt|end|netto|brutto|angebots)(?:preis|kosten|miete)',
  'gesamt(?:netto|brutto)?|netto|brutto',
  '(?:sub-?|grand )?totals?|amount due',
  `(?:net|gross|sum)(?=\\W*(?:$|${besideSum}))`,
  '(?:mwst|umsatzsteuer|mehrwertsteuer)(?:betrag)?|ust|vat|tax|sales tax',
  'rabatt|discount',
]
const sums = new RegExp(
  `^(?:(?:zzgl|inkl|incl|plus)\\b\\.?\\s*|\\+\\s*)?(?:\\d+(?:[.,]\\d+)?\\s*%\\s*)?(?:${words.join('|')})\\b`,
  'i',
)

const mayBeGear = new RegExp(
  `^(?:gesamt|total)\\s+(?!${besideSum})\\p{L}|^(?:net|gross)\\b(?!\\W*(?:${besideSum}))`,
  'iu',
)

/** Whether a line below an offer names its sum, a tax or a discount. */
export const isCalledSum = (text: string): boolean => sums.test(text)

/** Some programs count sums as one piece. With a number before them, "Total station" is gear, and "Net" is grip. */
export const isCountedSum = (text: string): boolean => sums.test(text) && !mayBeGear.test(text)
