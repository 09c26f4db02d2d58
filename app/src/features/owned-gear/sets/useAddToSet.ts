/*
 * Gives back a function that adds items to a set by their ids and reports the outcome in a toast.
 * The returned changes steer the message: if there are some, it names the set and offers to take
 * back just those; if there are none, it says the items were already in.
 */
import { addToGearSet } from '@/core/owned-gear/sets'
import { takeBack } from '@/core/records'
import type { GearSet } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { showToast } from '@/shared/services/showToast'

/** Adds one unit of each item to a set, and says so. */
export function useAddToSet() {
  const { t } = useTranslation()
  return ({ id, name = '' }: GearSet, items: readonly ListedGear[]) => {
    const changes = addToGearSet(
      id,
      items.map((item) => item.id),
    )
    showToast({
      message: changes.length
        ? t('ownedGear.sets.added', 'Added to {name}', { name })
        : t('ownedGear.sets.alreadyIn', 'Already in set'),
      action: changes.length
        ? { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) }
        : undefined,
    })
  }
}
