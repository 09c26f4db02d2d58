import { useIssuer } from '@/core/companies'
import { demandsOf, interestNotes, type MahnungBreakdown, resolveMahnungCopy } from '@/data/dunning'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { currencyUnit } from '@/shared/utils/readAmount'
import { formatSum } from '../sales'
import './LetterSum.css'

interface LetterSumProps {
  invoice: Invoice
  stage: number
  breakdown: MahnungBreakdown
}

/** What a letter demands, in the words and figures of its paper. */
export function LetterSum({ invoice, stage, breakdown }: LetterSumProps) {
  const { locale } = useTranslation()
  const { currency = 'EUR', customerSnapshot } = invoice
  const copy = resolveMahnungCopy({
    stage,
    locale,
    customerType: customerSnapshot?.customerType,
    includePauschale: breakdown.verzugspauschale > 0,
    country: useIssuer(invoice).countryCode,
  })
  const notes = interestNotes(breakdown.periods, breakdown.basiszinssatzSpread, copy)
  return (
    <div className="letter-sum">
      <dl>
        {demandsOf(breakdown, copy).map(({ id, label, amount }) => (
          <div key={id} className={id === 'total' ? 'total' : undefined}>
            <dt>{label}</dt>
            <dd>
              {formatSum(amount, locale)} {currencyUnit(currency)}
            </dd>
          </div>
        ))}
      </dl>
      {notes.map((note) => (
        <p key={note} className="muted">
          {note}
        </p>
      ))}
    </div>
  )
}
