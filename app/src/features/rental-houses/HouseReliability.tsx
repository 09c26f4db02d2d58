import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { useRentalHouses } from '@/core/rental-houses'
import { listOrdersOfHouse, rateProviderReliability } from '@/data/analytics'
import { projects } from '@/data/records/projects'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'

/** From how many orders on a house can be judged. */
const fewestOrders = 3

/** Whether the gear of a house came in time, and what an order costs. */
export function HouseReliability({ house }: { house: UserRentalHouse }) {
  const { t, tPlural, locale } = useTranslation()
  const all = useRecords(projects)
  const houses = useRentalHouses()
  const [rating] = useMemo(
    () => rateProviderReliability(listOrdersOfHouse(house, all, houses), [house]),
    [house, all, houses],
  )
  if (!rating || rating.orders < fewestOrders) return null
  const number = (value: number) => value.toLocaleString(locale)
  return (
    <section>
      <h3>{t('rentalHouses.reliability.title', 'Reliability')}</h3>
      <Slate className="house-rules">
        <SlateCell caption={t('rentalHouses.reliability.onTime', 'On time')} unit="%">
          {number(rating.reliability)}
        </SlateCell>
        <SlateCell caption={t('rentalHouses.reliability.stars', 'Stars')} unit="/ 5">
          {rating.rating.toLocaleString(locale, { minimumFractionDigits: 1 })}
        </SlateCell>
        {rating.avgSpend > 0 && (
          <SlateCell
            caption={t('rentalHouses.reliability.price', 'Average order')}
            unit={getCurrencySign(locale)}
          >
            {formatAmount(rating.avgSpend, locale)}
          </SlateCell>
        )}
      </Slate>
      <p className="secondary">
        {tPlural('rentalHouses.reliability.hint', rating.orders, {
          one: 'From {count} pickup. Only you see this.',
          other: 'From {count} pickups. Only you see this.',
        })}
      </p>
    </section>
  )
}
