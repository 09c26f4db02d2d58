import { withTax } from '../../../../common/money'

interface QuotedRequest {
  currency: string
  /** In percent; null where nobody said it. */
  tax_rate: number | string | null
  requested_items: readonly { total_price?: unknown }[]
}

const words = { en: ['with VAT', 'net'], de: ['mit USt.', 'netto'] } as const

/** What somebody pays who asked by a public catalogue: private people need the sum with VAT. */
export function quotedPrice(
  { currency, tax_rate, requested_items }: QuotedRequest,
  language: 'en' | 'de',
): string {
  const money = (amount: number) =>
    new Intl.NumberFormat(language, { style: 'currency', currency }).format(amount)
  const net = requested_items.reduce((sum, item) => sum + (Number(item.total_price) || 0), 0)
  const rate = Number(tax_rate) || 0
  const [taxed, untaxed] = words[language]
  return rate ? `${money(withTax(net, rate))} ${taxed} (${money(net)} ${untaxed})` : money(net)
}
