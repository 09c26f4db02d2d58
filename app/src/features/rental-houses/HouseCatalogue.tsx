import { useState } from 'react'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'

const shownAtFirst = 12

/** What the house has for hire, as the user has written it down. */
export function HouseCatalogue({ house: { gear_catalogue: rows = [] } }: { house: UserRentalHouse }) {
  const { t, locale } = useTranslation()
  const [showsAll, setShowsAll] = useState(false)
  if (!rows.length) return null
  const shown = showsAll ? rows : rows.slice(0, shownAtFirst)
  return (
    <section>
      <h3>{t('rentalHouses.catalogue', 'Gear catalogue')}</h3>
      <ul className="ui-facts">
        {shown.map(({ id, name, quantity = 1, dailyPrice }) => (
          <li key={id}>
            <span className="clip">
              {quantity > 1 && <b>{quantity}× </b>}
              {name}
            </span>
            <span className="secondary">
              {dailyPrice ? `${formatAmount(dailyPrice, locale)} ${getCurrencySign(locale)}` : ''}
            </span>
          </li>
        ))}
      </ul>
      {shown.length < rows.length && (
        <Button size="sm" variant="quiet" onClick={() => setShowsAll(true)}>
          {t('rentalHouses.showRows', 'Show all {count}', { count: rows.length })}
        </Button>
      )}
    </section>
  )
}
