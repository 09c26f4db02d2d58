import { isRecord } from '@/shared/utils/plain'
import { mapRecords, rowsOf, withFields } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

export interface PickedItem {
  /** As the row is called on the return checklist. */
  id: string
  /** How many units were handed over. */
  here: number
  /** How many the gear list asked for then. Older versions don't note it. */
  asked?: number
  /** What it is, as the gear list had it: the row may leave the list before the gear goes back. Older versions don't note it. */
  name?: string
}

/** What was ticked off at the counter of one rental house. */
export interface PickupList {
  items: PickedItem[]
}

declare module '@/types/project' {
  interface ProjectSections {
    /** By the id of the rental house. Each row stands for itself: two people tick at once. */
    pickupLists?: Readonly<Record<string, PickupList>>
  }
}

export const pickupLists = projectSection('pickupLists', {
  read: (stored) =>
    Object.fromEntries(
      Object.entries(isRecord(stored) ? stored : {}).flatMap(([id, list]) =>
        isRecord(list)
          ? [
              [
                id,
                withFields(list as unknown as PickupList, {
                  items: mapRecords<PickedItem>(rowsOf(list.items), (item) => item),
                }),
              ],
            ]
          : [],
      ),
    ),
})
