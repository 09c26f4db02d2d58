import { groupBy } from '@common/groupBy'
import type { ReactNode } from 'react'
import type { CatalogueItem, CataloguePrice, CatalogueSet } from '@/data/rental-houses'
import { useTranslation } from '@/i18n'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'
import { useSectionName } from '../DevicePicker/sectionNames'
import './CatalogueList.css'

interface CatalogueListProps {
  items: readonly (CatalogueItem | CatalogueSet)[]
  categoryOrder: readonly string[]
  /** Prices by the id of the entry; most people see none. */
  prices?: Readonly<Record<string, CataloguePrice>> | null
  currency?: string
  /** Control at the end of each entry. */
  control?: ((entry: CatalogueItem | CatalogueSet) => ReactNode) | undefined
  /** Level of the groups' headings: one below that of what stands above them. */
  heading?: 'h2' | 'h3'
}

/** Gear that others lend, by category; members of sets and parts of items stand below them. */
export function CatalogueList({
  items,
  categoryOrder,
  prices,
  currency,
  control,
  heading: Heading = 'h3',
}: CatalogueListProps) {
  const { t, locale } = useTranslation()
  const sectionName = useSectionName()
  const groups = groupBy(items, ({ category = '' }) => category)
  const order = [...new Set([...categoryOrder, ...groups.keys()])].sort((a, b) => Number(!a) - Number(!b))
  return order.map((category) => {
    const entries = groups.get(category)
    return entries ? (
      <section key={category} className="catalogue-group">
        <Heading>{category ? sectionName(category) : t('gearSharing.others', 'Other gear')}</Heading>
        <ul>
          {entries.map((entry) => {
            const parts = 'subItems' in entry ? entry.subItems : entry.components
            const price = prices && Object.hasOwn(prices, entry.id) ? prices[entry.id] : undefined
            return (
              <li key={entry.id}>
                <span className="entry">
                  <b>{entry.quantity}×</b>
                  <span className="grow wrap-anywhere">{entry.name}</span>
                  {price && (
                    <span className="secondary">
                      {t('gearSharing.perDay', '{price} {currency} a day', {
                        price: formatAmount(price.day, locale),
                        currency: getCurrencySign(locale, currency),
                      })}
                    </span>
                  )}
                  {control?.(entry)}
                </span>
                {parts?.length > 0 && (
                  <ul className="secondary">
                    {parts.map(({ name, quantity }, place) => (
                      // biome-ignore lint/suspicious/noArrayIndexKey: parts have no id of their own
                      <li key={place} className="wrap-anywhere">
                        {quantity}× {name}
                      </li>
                    ))}
                  </ul>
                )}
              </li>
            )
          })}
        </ul>
      </section>
    ) : null
  })
}
