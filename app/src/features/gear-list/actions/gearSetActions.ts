/*
 * Brings the rows of a gear set on the list up to date with the set, or turns them into ordinary
 * rows. An update builds fresh rows from the set and the owned gear, merges them into the category
 * and compares the project before and after to choose its message.
 */
import { getAppState } from '@/core/state'
import { isOutOfService, isOwnedGearThere, withSetPrices } from '@/data/owned-gear'
import {
  changeCategory,
  changedFields,
  colorForKey,
  gearSetToGearListRows,
  syncSetRows,
  ungroupRows,
  unitsBesideSet,
} from '@/data/projects'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import type { GearItem } from '@/types'
import type { ActionContext } from './actionContext'

/** Whether a person sees the same rows of a gear set in both lists. */
function isSameSet(before: readonly GearItem[], after: readonly GearItem[], setId: string): boolean {
  // Rows are compared by position, so a new order counts as a difference. The lengths are checked
  // first, because going through the old rows alone would miss one added at the end.
  const rowsOf = (items: readonly GearItem[]) => items.filter(({ _gearSetId }) => _gearSetId === setId)
  const rows = rowsOf(after)
  return (
    rowsOf(before).length === rows.length &&
    rowsOf(before).every((item, index) => {
      const row = rows[index]
      return item.id === row?.id && !changedFields(item, row)
    })
  )
}

export const gearSetActions = ({ holder, t, change }: ActionContext) => ({
  syncGearSet(categoryId: string, gearSet: GearSet, titleOf: (item: OwnedGearItem) => string) {
    const { ownedGear } = getAppState()
    const rows = gearSetToGearListRows(
      withSetPrices(gearSet, ownedGear),
      ownedGear.filter(isOwnedGearThere).map((item) => ({ ...item, label: titleOf(item) })),
      {
        makeId: generateId,
        colorFor: colorForKey,
        ownedSourceLabel: t('provider.owned', 'Owned'),
      },
    )
    const { name } = gearSet
    // Ends before change is called, so the rows on the list stay when the set yields none.
    if (!rows.length) {
      showToast({
        type: 'warning',
        message: t('gearList.set.gone', 'Nothing of {name} is on your shelf anymore. Its rows stay.', {
          name,
        }),
      })
      return
    }
    const broken = new Set(ownedGear.filter(isOutOfService).map(({ id }) => id))
    const before = holder.find()
    const beside = unitsBesideSet(before, categoryId, gearSet.id)
    change(t('gearList.set.sync', 'Update from your gear set'), (project) =>
      changeCategory(project, categoryId, (category) => {
        // The callback holds for a row whose owned item is not out of service and has fewer units
        // beside the set than the row asks for: with a quantity of 3, 2 units beside it pass and 3
        // do not.
        const items = syncSetRows(
          category.items,
          gearSet.id,
          rows,
          ({ _ownedGearId: id = '', quantity }) => !broken.has(id) && (beside.get(id) ?? 0) < quantity,
        )
        // Freshly built rows are new objects even if they say the same. Handing back the old
        // category is what lets the comparison with the earlier project find no change.
        return isSameSet(category.items, items, gearSet.id) ? category : { ...category, items }
      }),
    )
    if (holder.find() === before)
      showToast({ message: t('gearList.set.unchanged', '{name} is up to date', { name }) })
    else {
      showToast({
        type: 'success',
        message: t('gearList.set.updated', '{name} updated', { name }),
        action: undoLast(t),
      })
    }
  },

  /** Makes the rows of a gear set ordinary rows; the screen asks before. */
  ungroupGearSet: ({ categoryId, setId }: { categoryId: string; setId: string }) =>
    change(t('gearList.undo.ungroup', 'Ungroup set'), (project) =>
      changeCategory(project, categoryId, (category) => ({
        ...category,
        items: ungroupRows(category.items, setId),
      })),
    ),
})
