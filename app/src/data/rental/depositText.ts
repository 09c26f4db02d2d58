import type { Translate } from '@/i18n'
import { formatSum } from '@/shared/utils/readAmount'

/** What a quote says of the money that the renter leaves until the gear is back. */
export const depositText = (
  t: Translate,
  locale: string,
  { amount, currency }: { amount: number; currency: string },
): string =>
  t('subrentals.paper.deposit', 'Deposit: {amount} {currency}, paid back when the gear returns.', {
    amount: formatSum(amount, locale),
    currency,
  })
