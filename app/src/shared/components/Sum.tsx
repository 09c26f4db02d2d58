import { useTranslation } from '@/i18n'
import { formatSum } from '@/shared/utils/readAmount'

/** A sum where the heading says "€" already: only one in another currency names it. */
export function Sum({ amount, currency }: { amount: number; currency: string | undefined }) {
  const sum = formatSum(amount, useTranslation().locale)
  if (!currency || currency === 'EUR') return sum
  return (
    <span>
      {sum}
      <small> {currency}</small>
    </span>
  )
}
