/** What stands beside "Net", "Sum" or "Total" where they mean one: "Net 4x4" is grip, and a "Total station" measures. */
const besideSum = 'netto|brutto|net|gross|total|amount|sum|price|excl|incl|exkl|inkl|eur|usd|chf|gbp'

const sums = [
  '(?:zwischen|gesamt|end|rechnungs|angebots|auftrags)?(?:summe|betrag)',
  '(?:gesamt|end|angebots)(?:miet)?(?:preis|kosten|miete|wert|netto|brutto)',
  'gesamt|(?:netto|brutto)[a-zäöüß]*|miet(?:preis|kosten) gesamt',
  '(?:sub[- ]?|grand )?totals?|(?:amount|balance) due',
  `(?:net|gross|sum)(?=\\W*(?:$|${besideSum}))`,
]
const taxes = [
  '(?:gesetzl\\p{L}*\\.? )?(?:mwst|ust|umsatzsteuer|mehrwertsteuer)(?:betrag)?',
  'steuer(?=\\P{L}*$)', // A "Steuer-PC" is gear.
  '(?:sales )?tax|vat|gst',
]
const discounts = ['rabatt', 'discount']

/** A line that begins with one of the words; with a tax, also "zzgl. 19 %" stands before them. */
const lineWith = (words: readonly string[]) =>
  new RegExp(
    `^(?:(?:zzgl|inkl|incl|plus)\\b\\.?\\s*|\\+\\s*)?(?:\\d+(?:[.,]\\d+)?\\s*%\\s*)?(?:${words.join('|')})(?!\\p{L})`,
    'iu',
  )
const anySum = lineWith([...sums, ...taxes, ...discounts])
const tax = lineWith(taxes)
const discount = lineWith(discounts)

const mayBeGear = new RegExp(
  `^(?:gesamt|total)\\s+(?!${besideSum})\\p{L}|^(?:net|gross)\\b(?!\\W*(?:${besideSum}))`,
  'iu',
)

/** Whether a line below an offer names its sum, a tax or a discount. */
export const isCalledSum = (text: string): boolean => anySum.test(text)
export const isCalledTax = (text: string): boolean => tax.test(text)
export const isCalledDiscount = (text: string): boolean => discount.test(text)

/** Some programs count sums as one piece. With a number before them, "Total station" is gear, and "Net" is grip. */
export const isCountedSum = (text: string): boolean => anySum.test(text) && !mayBeGear.test(text)
