import { amountPattern, parseLocaleAmount, taxNames } from './amounts'
import { currencyCodes, currencyWords } from './extractCurrency'
import type { Found } from './receiptFields'

const tax = `(?:${taxNames})`
const rate = '\\d{1,2}(?:[.,]\\d+)?\\s*%'
/** "inkl. 19 % MwSt." */
const including = `(?:incl|inkl)\\p{L}*\\.?(?:\\s*${rate})?(?:\\s*${tax}\\.?(?:\\s*${rate})?)?`
const currency = `(?:€|\\$|£|¥|${currencyWords}|${currencyCodes.toLowerCase()})`
/** "12 500 Ft": some currencies have no cents, by which one would know where the amount ends. */
const wholeAmount = `\\d{1,3}(?: \\d{3})+(?=\\s*${currency}(?!\\p{L}))`
const grossLabels = [
  'bruttobetrag',
  'bruttorechnungsbetrag',
  'bruttosumme',
  'zahlbetrag',
  'gesamtpreis',
  'total amount',
  'zu zahlender betrag',
  'rechnungsbetrag brutto',
  'gesamtbetrag brutto',
  '(?:total|montant) ttc',
  '(?:total |net )?[àa] payer',
  'totale complessivo',
  'importe total',
  'total a pagar',
  `(?:total|summe|gesamt(?:summe|betrag)?|(?:end|rechnungs)?betrag) \\(?${including}`,
]
const totalLabels = [
  'gesamtsumme',
  'gesamtbetrag',
  'gesamt',
  'summe',
  'endbetrag',
  'endsumme',
  'rechnungsbetrag',
  'rechnungssumme',
  'endpreis',
  'gesamtkosten',
  'betrag',
  'zu zahlen',
  'grand total',
  'total due',
  'amount due',
  'balance due',
  'amount paid',
  'total charged',
  'total',
  // Crews travel.
  'totaal',
  'totalt',
  '(?:att?|å|te) betal(?:a|en?)',
  'totale',
  'summ?a?',
  'razem',
  'do zap[łlti]aty',
  'celk[eo]m(?: k [^\\s\\d]+)?',
  'ukupno',
  'skupaj',
  '[öo]sszesen',
]
/** Words behind which a label names something else: "MwSt-Betrag", "Sub total". */
const otherSum = `(?<!(?:^|[^\\p{L}])(?:${tax}|zwischen|sub|netto|net)\\.?[\\s-]*)`
/** What may follow an amount: "34,50 Euro", "10,00 inkl. MwSt". */
const besideAmount = `(?:${currency}|euro|inkl\\p{L}*|incl\\p{L}*|brutto|davon|darin)(?!\\p{L})`
/** A count or a rate, not an amount: "3 Artikel", "19 %", "2 x". */
const noAmount = `(?![.,]?\\d|\\s*(?:%|x\\b|(?!${besideAmount})\\p{L}{2,}))`
/** "Summe brutto in EUR: 10,00" */
const between = `(?:[\\s.:|*()]|(?:in|brutto|gross|euro|${currency})(?!\\p{L}))*`
const behind = (labels: string[]) =>
  new RegExp(
    `(?<![\\p{L}\\p{N}])${otherSum}(?:${labels.join('|').replaceAll(' ', '\\s+')})(?!\\p{L})` +
      // How many things were bought may stand between.
      `(?:\\s*\\(?\\d+\\s*(?:artikel|positionen|pos\\.?|stk\\.?|items?)(?!\\p{L})\\)?)?` +
      `(?:[\\s(]*${including})?${between}(${wholeAmount}|${amountPattern})${noAmount}`,
    'iu',
  )
const grossLine = behind(grossLabels)
const totalLine = behind(totalLabels)
const netMarker = /(?<!\p{L})(?:netto|exkl|excl|zzgl|zuzüglich|ex\s+vat|plus\s+(?:mwst|ust))/iu
const noPrice = new RegExp(
  `(?<!\\p{L})(?:r[üu]ckgeld|gegeben|change\\s+due|cash\\s+tendered|trinkgeld|tip|${taxNames})(?!\\p{L})`,
  'iu',
)
const moneyToken = /(?<![\d:])(?<!\d[.,])(?:\d{1,3}(?:[.,]\d{3})+|\d+)[.,]\d{2}(?![.,]?\d)/g

export interface FoundTotal extends Found<number> {
  /** The line of the total; nothing for one that no label names. */
  line?: string
}

export const amountsOf = (line: string) =>
  Array.from(line.matchAll(moneyToken), ([token]) => parseLocaleAmount(token) ?? 0)

/** The foot of a tax table holds net, tax and gross: the last is what was paid. */
function grossOf(line: string, first: number): number {
  const [net = 0, part = 0, gross = 0, ...more] = amountsOf(line)
  return !more.length && net === first && gross && Math.abs(net + part - gross) < 0.015 ? gross : first
}

function findLabelled(lines: readonly string[], label: RegExp, confidence: number): FoundTotal | undefined {
  for (const line of lines.toReversed()) {
    const [, amount = ''] = label.exec(line) ?? []
    const value = parseLocaleAmount(amount) ?? 0
    if (value > 0) return { value: grossOf(line, value), confidence, line }
  }
  return undefined
}

function findLargest(lines: readonly string[]): FoundTotal | undefined {
  const amounts = lines.flatMap((line) => (noPrice.test(line) ? [] : amountsOf(line)))
  const value = Math.max(0, ...amounts)
  if (!value) return undefined
  return { value, confidence: amounts.filter((amount) => amount === value).length > 1 ? 0.65 : 0.45 }
}

/** What was paid, with the line that says so. */
export const extractTotalAmount = (lines: readonly string[]): FoundTotal | undefined =>
  findLabelled(lines, grossLine, 0.95) ??
  findLabelled(
    lines.filter((line) => !netMarker.test(line)),
    totalLine,
    0.9,
  ) ??
  findLargest(lines)
