import { formatCurrency } from '@/shared/utils/currency'
import './Price.css'

export const priceText = (cents: number, decimals = 2): string =>
  formatCurrency(cents / 100, 'EUR', { decimals })

/** The sum is what counts, its sign is small. */
export function Price({ cents }: { cents: number }) {
  const [sum, sign] = priceText(cents).split('\u00a0')
  return (
    <span className="store-price">
      {sum}&nbsp;<small>{sign}</small>
    </span>
  )
}
