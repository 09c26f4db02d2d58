import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { isPast } from '@/data/quotes'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import { type GearSet, gearSets } from '@/data/records/gearSets'
import { ownedGear } from '@/data/records/ownedGear'
import { shortGearOf } from '@/data/rental'
import { ShortGearNotice } from '@/shared/components/ShortGearNotice'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { useToday } from '@/shared/hooks/ui/useToday'

/** The own gear that a line rents out. A set brings its members. */
function unitsOf({ gearRef }: QuoteLineItem, sets: readonly GearSet[]): { gearId: string; units: number }[] {
  if (!gearRef) return []
  const { kind, id, baseQuantity = 1 } = gearRef
  if (kind === 'ownedGear') return [{ gearId: id, units: baseQuantity }]
  const members = sets.find((set) => set.id === id)?.items ?? []
  return members.map(({ owned_gear_id, quantity }) => ({
    gearId: owned_gear_id,
    units: (quantity || 1) * baseQuantity,
  }))
}

/** Names own gear of a quote that was lost, broken or sold: nobody may be promised it. */
export function ShortLinesNotice({ quote }: { quote: Quote }) {
  const gear = useRecords(ownedGear)
  const titleOf = useGearTitle()
  const sets = useRecords(gearSets)
  const today = useToday()
  const { lineItems } = quote
  const short = useMemo(() => {
    const items = new Map(gear.map((item) => [item.id, item]))
    const promised = (lineItems ?? []).flatMap((line) =>
      unitsOf(line, sets).flatMap((units) => {
        const item = items.get(units.gearId)
        return item ? { ...units, name: titleOf(item) } : []
      }),
    )
    return shortGearOf(promised, (id) => items.get(id))
  }, [gear, sets, lineItems, titleOf])
  return isPast(quote, today) ? null : <ShortGearNotice gear={short} />
}
