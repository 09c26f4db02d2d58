/** "Net 4x4" is grip, and "Gross-Stativ" a stand: both words mean a sum alone, or beside another such word. */
const sums =
  /^(?:zzgl\.? |inkl\.? )?(?:\d+(?:[.,]\d+)? ?% )?(?:(?:zwischen|gesamt|end|netto|brutto|rechnungs)?(?:summe|betrag)|gesamt|(?:sub-?|grand )?total|netto|brutto|(?:net|gross|sum)(?=\W*(?:$|total|amount|sum|price))|mwst|ust|umsatzsteuer|mehrwertsteuer|vat|tax|sales tax|rabatt|discount)\b/i

const mayBeGear =
  /^(?:gesamt|total)\s+(?!netto|brutto|net|gross|amount|sum|price|excl|incl|exkl|inkl|eur|usd|chf|gbp)\p{L}|^(?:net|gross)\b(?!\W*(?:total|amount|sum|price))/iu

/** Whether a line below an offer names its sum, a tax or a discount. */
export const isCalledSum = (text: string): boolean => sums.test(text)

/** Some programs count sums as one piece. With a number before them, "Total station" is gear, and "Net" is grip. */
export const isCountedSum = (text: string): boolean => sums.test(text) && !mayBeGear.test(text)
