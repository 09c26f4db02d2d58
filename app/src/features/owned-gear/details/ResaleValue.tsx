/*
 * Lists what an item may bring after one, two and three years, with a sentence on how the sums
 * came about. valueEachOf gives the starting value, resaleValueOf lowers it for each count of
 * years, and the sentence names the same starting value, so both parts rest on one figure.
 */
import { countUnits, isOwnedGearThere, resaleValueOf } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'
import { isValueEstimated, valueEachOf } from '../valueEach'

/**
 * Each number is the count of years passed to resaleValueOf, the count that picks the singular or
 * plural label, and the key of its row.
 */
const years = [1, 2, 3]

/** What an item may bring when it is sold in the next years, and how that was reckoned. */
export function ResaleValue({ item }: { item: ListedGear }) {
  const { t, tPlural, locale } = useTranslation()
  const value = valueEachOf(item)
  // A value of null or 0 leaves nothing to reckon from, and an item that isn't there can't be
  // sold, so the section is left out.
  if (!value || !isOwnedGearThere(item)) return null
  const money = (amount: number) => `${formatAmount(amount, locale)} ${getCurrencySign(locale)}`
  // Shared by the three sentences below, each of which fills {value} with it.
  const how = { value: money(value) }
  // Null, undefined and 0 years all become 5. This number feeds just the sentence: resaleValueOf
  // gets the item itself, so its own default must also be 5 for text and sums to agree.
  const fallsOver = item.depreciation_years || 5
  return (
    <section>
      <h3>
        {countUnits(item) > 1
          ? t('ownedGear.resale.each', 'When you sell one of them')
          : t('ownedGear.resale.title', 'When you sell it')}
      </h3>
      <ul className="ui-facts">
        {years.map((count) => (
          <li key={count}>
            <span>
              {tPlural('ownedGear.resale.in', count, { one: 'In {count} year', other: 'In {count} years' })}
            </span>
            <span>{money(resaleValueOf(item, value, count))}</span>
          </li>
        ))}
      </ul>
      <p className="secondary">
        {item.depreciation_method === 'none'
          ? t('ownedGear.resale.keeps', 'Its value of {value} stays, as you have set no depreciation.', how)
          : isValueEstimated(item)
            ? tPlural(
                'ownedGear.resale.estimated',
                fallsOver,
                {
                  one: 'Reckoned from an estimated value of {value} that falls over {count} year.',
                  other: 'Reckoned from an estimated value of {value} that falls over {count} years.',
                },
                how,
              )
            : tPlural(
                'ownedGear.resale.how',
                fallsOver,
                {
                  one: 'Reckoned from its value of {value} that falls over {count} year.',
                  other: 'Reckoned from its value of {value} that falls over {count} years.',
                },
                how,
              )}
      </p>
    </section>
  )
}
