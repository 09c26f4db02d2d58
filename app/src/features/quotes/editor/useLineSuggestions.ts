import { useCallback, useMemo } from 'react'
import { useRecords } from '@/core/records'
import { useUserCurrency } from '@/core/state'
import {
  calculateGearSetPricing,
  conditionOf,
  getOwnedGearRentalRates,
  isOwnedGearThere,
  statusOf,
} from '@/data/owned-gear'
import { daysOfService } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { gearSets } from '@/data/records/gearSets'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { conditionLabel } from '@/shared/components/gearStateWords'
import { formatPrice, type LineSuggestion, useProductSearch } from '@/shared/components/sales'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { rankMatches } from '@/shared/utils/searchUtils'

const shownAtOnce = 8

interface GearOffer {
  kind: 'ownedGear' | 'gearSet'
  id: string
  name: string
  unitPrice: number
  /** What is damaged may be repaired until then: whoever writes the quote decides that. */
  isDamaged?: boolean
}

/** Nobody can be promised it. */
const isGone = (item: OwnedGearItem): boolean =>
  conditionOf(item) === 'out-of-service' || statusOf(item) === 'lost'

/** What somebody may mean who types a line: own gear and sets at their day rates, then products. */
export function useLineSuggestions(quote: Quote): (text: string) => readonly LineSuggestion[] {
  const { t, locale } = useTranslation()
  const gear = useRecords(ownedGear)
  const sets = useRecords(gearSets)
  const titleOf = useGearTitle()
  const products = useProductSearch(quote, quote.language)
  const days = daysOfService(quote) || 1
  const gearCurrency = useUserCurrency()
  // Nobody knows the rate of that day: such a price is for the writer to say.
  const isForeign = gearCurrency !== (quote.currency ?? 'EUR')
  const offers = useMemo(
    (): readonly GearOffer[] => [
      ...sets
        .filter(({ deleted_at }) => !deleted_at)
        .map((set) => ({
          kind: 'gearSet' as const,
          id: set.id,
          name: set.name ?? '',
          unitPrice: calculateGearSetPricing(set, gear)?.day ?? 0,
        })),
      ...gear
        .filter((item) => isOwnedGearThere(item) && !isGone(item))
        .map((item) => ({
          kind: 'ownedGear' as const,
          id: item.id,
          name: titleOf(item),
          unitPrice: getOwnedGearRentalRates(item).day,
          isDamaged: conditionOf(item) === 'damaged',
        })),
    ],
    [gear, sets, titleOf],
  )
  return useCallback(
    (text) =>
      [
        ...rankMatches(offers, text, ({ name }) => [name]).map(
          ({ kind, id, name, unitPrice, isDamaged }) => ({
            id,
            name,
            detail: [
              isDamaged && conditionLabel(t, 'damaged'),
              `${formatPrice(unitPrice, locale)}${isForeign ? ` ${gearCurrency}` : ''}`,
            ]
              .filter(Boolean)
              .join(', '),
            makeLine: () => ({
              description: name,
              unit: 'day',
              units: 1,
              days,
              quantity: days,
              ...(!isForeign && { unitPrice }),
              sourceRef: { kind, id },
            }),
          }),
        ),
        ...products(text),
      ].slice(0, shownAtOnce),
    [offers, products, days, gearCurrency, isForeign, locale, t],
  )
}
