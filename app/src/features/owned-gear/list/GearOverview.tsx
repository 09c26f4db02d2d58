import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { countUnits, isOutOfService, monthlyLossOf } from '@/data/owned-gear'
import { fixedAssets } from '@/data/records/fixedAssets'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { getCurrencySign } from '@/shared/utils/currency'
import { numberFormat } from '@/shared/utils/numberFormat'
import { formatAmount } from '@/shared/utils/readAmount'
import { isValueEstimated } from '../valueEach'
import { type NamedPlace, placesOf, unitsAtHome, useGearFacts } from './gearFacts'
import { worthOf } from './gearFilter'

/** More blocks would not fit beside their number. */
const mostTicks = 15
const mostPlaces = 3

/** Draws a block for each unit, unless there are too many. A single one would look like a letter that no font has. */
function Ticks({ count, look }: { count: number; look?: 'open' | 'late' }) {
  if (count < 2 || count > mostTicks) return null
  return (
    <span className={look ? `ticks is-${look}` : 'ticks'} aria-hidden="true">
      {Array.from({ length: count }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: all blocks are alike
        <i key={index} />
      ))}
    </span>
  )
}

/** How much own gear there is, where it is, and what it would cost to buy it again. */
export function GearOverview({ items }: { items: readonly ListedGear[] }) {
  const { t, locale } = useTranslation()
  const { places, projects } = useGearFacts()
  const assets = useRecords(fixedAssets)
  const sums = useMemo(() => {
    // What was sold left the books, and may still stand here.
    const left = new Set(
      assets.flatMap(({ linkedGearItemId, disposal }) => (disposal && linkedGearItemId) || []),
    )
    const sum = (unitsOf: (item: ListedGear) => number) =>
      items.reduce((total, item) => total + unitsOf(item), 0)
    const byPlace = new Map<string, NamedPlace>()
    for (const item of items) {
      for (const place of isOutOfService(item) ? [] : placesOf(item, { places })) {
        const units = place.units + (byPlace.get(place.id)?.units ?? 0)
        byPlace.set(place.id, { ...place, units })
      }
    }
    return {
      units: sum(countUnits),
      free: sum((item) => unitsAtHome(item, places.get(item.id))),
      service: sum((item) => (isOutOfService(item) ? countUnits(item) : 0)),
      value: worthOf(items),
      hasEstimates: items.some((item) => isValueEstimated(item)),
      loss: sum((item) => (left.has(item.id) ? 0 : monthlyLossOf(item))),
      allocated: items.filter(({ id }) => projects.has(id)).length,
      places: [...byPlace.values()].sort((a, b) => Number(b.isLate) - Number(a.isLate) || b.units - a.units),
    }
  }, [items, places, projects, assets])
  const number = (value: number) => numberFormat(locale).format(value)
  return (
    <Slate className="gear-overview">
      <SlateCell caption={t('ownedGear.allUnits', 'Units')}>{number(sums.units)}</SlateCell>
      {sums.places.slice(0, mostPlaces).map((place) => (
        <SlateCell
          key={place.id}
          className={place.isLate ? 'is-late' : 'not-on-phone'}
          caption={place.isLate ? t('ownedGear.lateAt', '{name}, late', { name: place.name }) : place.name}
        >
          {number(place.units)}
          <Ticks count={place.units} look={place.isLate ? 'late' : undefined} />
        </SlateCell>
      ))}
      {sums.service > 0 && (
        <SlateCell caption={t('ownedGear.notUsable', 'Out of service')} className="not-on-phone">
          {number(sums.service)}
        </SlateCell>
      )}
      <SlateCell caption={t('ownedGear.free', 'Free')}>
        {number(sums.free)}
        <Ticks count={sums.free} look="open" />
      </SlateCell>
      <SlateCell caption={t('ownedGear.allocated', 'Allocated')} className="not-on-phone">
        {number(sums.allocated)}
      </SlateCell>
      {sums.value > 0 && (
        <SlateCell
          className="is-value"
          caption={[
            t('ownedGear.value', 'Value'),
            sums.hasEstimates && t('deviceAttributes.estimated', 'estimated'),
          ]
            .filter(Boolean)
            .join(', ')}
          unit={getCurrencySign(locale)}
        >
          {formatAmount(sums.value, locale)}
        </SlateCell>
      )}
      {sums.loss >= 1 && (
        <SlateCell
          // Late gear takes the room of a phone: it needs somebody now.
          className={sums.places.some(({ isLate }) => isLate) ? 'not-on-phone' : undefined}
          caption={t('ownedGear.monthlyLoss', 'Loses a month')}
          unit={getCurrencySign(locale)}
        >
          {formatAmount(Math.round(sums.loss), locale)}
        </SlateCell>
      )}
    </Slate>
  )
}
