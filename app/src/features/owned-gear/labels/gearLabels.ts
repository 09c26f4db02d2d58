import { buildGearSetQrTarget, buildOwnedGearQrTarget, type LabelTarget, unitValues } from '@/data/owned-gear'
import { labelOrigin } from '@/data/owned-gear/services/labelOrigin'
import type { GearSet } from '@/data/records/gearSets'
import { translatePlural } from '@/i18n'
import type { LabelledThing } from '@/shared/components/labels/LabelDialog'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'

export const labelOfItem = (item: ListedGear): LabelTarget | null =>
  buildOwnedGearQrTarget(item, {
    device: { name: item.__deviceName, brand: item.__deviceBrand },
    origin: labelOrigin(),
  })

export const labelOfSet = (set: GearSet): LabelTarget | null =>
  buildGearSetQrTarget(set, translatePlural, labelOrigin())

export const labelledItems = (items: readonly ListedGear[]): LabelledThing[] =>
  items.flatMap((item) => {
    const target = labelOfItem(item)
    return target ? [{ ...target, units: unitValues(item, 'serial') }] : []
  })

export const labelledSets = (sets: readonly GearSet[]): LabelledThing[] =>
  sets.flatMap((set) => labelOfSet(set) ?? [])
