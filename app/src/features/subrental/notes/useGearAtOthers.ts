/*
 * Works out which items of a rental that goes out are still held under other rentals, and words
 * that as one text per item id. The stock of each registered item is counted first,
 * findGearAtOthers then compares it with all rentals, and the matches are turned into translated
 * text.
 */
import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { countUnits } from '@/data/owned-gear'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { findGearAtOthers, type GearAtOther } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { formatDate } from '@/shared/utils/dates'
import { dueDayOf, nameOfSubrental } from '../words'

/** With whom gear still is that goes out now, and until when, by the id of the item. Records may lag behind. */
export function useGearAtOthers(rental: RentalTransaction): ReadonlyMap<string, string> {
  const { t } = useTranslation()
  const rentals = useRecords(rentalTransactions)
  const register = useListedGear()
  return useMemo(() => {
    const own = new Map(register.map((item) => [item.id, countUnits(item) - item.__partUnits]))
    // An id that the register doesn't know counts as endless stock here, yet as a single unit in
    // the wording below.
    const found = findGearAtOthers(rental, rentals, (gearId) => own.get(gearId) ?? Number.POSITIVE_INFINITY)
    const wordOne = ({ rental: other, units }: GearAtOther, hasSeveral: boolean) => {
      const facts = { count: units, name: nameOfSubrental(t, other), day: formatDate(dueDayOf(other)) }
      return hasSeveral
        ? t('handover.someAtOther', '{count} still with {name}, due back {day}', facts)
        : t('handover.atOther', 'Still with {name}, due back {day}', facts)
    }
    return new Map(
      [...found].map(([gearId, others]) => {
        // With 3 units owned the text says how many are away; with one, or an unknown id, it
        // leaves the number out.
        const hasSeveral = (own.get(gearId) ?? 1) > 1
        return [gearId, others.map((other) => wordOne(other, hasSeveral)).join(' · ')]
      }),
    )
  }, [rental, rentals, register, t])
}
