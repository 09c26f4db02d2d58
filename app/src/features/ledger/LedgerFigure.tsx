import { useTranslation } from '@/i18n'
import { formatSum } from '@/shared/utils/readAmount'
import './LedgerFigure.css'

/** The sum below a list is the figure it came from. */
export function LedgerFigure({ amount }: { amount: number }) {
  const { locale } = useTranslation()
  return (
    <p className="ledger-figure">
      {formatSum(amount, locale)} <small>€</small>
    </p>
  )
}
