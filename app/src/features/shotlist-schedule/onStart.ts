import { subscribeToChanges } from '@/core/records'
import { floorPlans } from '@/data/records/floorPlans'
import { scenes } from '@/data/records/scenes'
import { reportWarn } from '@/shared/services/logger'

/** What was in a scene is deleted with it, only the news of that don't always come at once. */
const pause = 5000
const watched: readonly string[] = [scenes.key, floorPlans.key]
const isDeleted = (record: object | undefined) => !!(record as { deleted?: boolean } | undefined)?.deleted

/** Looks after what others delete while somebody here goes on working in it. */
export default function watchDeletions(): void {
  const deleted = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  const look = async () => {
    const ids = [...deleted]
    deleted.clear()
    await (await import('@/core/preproduction/keepWorkedOn')).keepWorkedOn(ids)
  }
  subscribeToChanges((changes, { received }) => {
    if (!received) return
    const gone = changes.filter(
      ({ key, before, after }) => watched.includes(key) && before && !isDeleted(before) && isDeleted(after),
    )
    for (const { id } of gone) deleted.add(id)
    if (!deleted.size) return
    clearTimeout(timer)
    timer = setTimeout(
      () =>
        void look().catch((error: unknown) =>
          reportWarn({ message: 'Deleted scenes were not looked at', error, source: 'watchDeletions' }),
        ),
      pause,
    )
  })
}
