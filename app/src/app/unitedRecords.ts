/*
 * Counts the safety copies that appear among record changes and shows one message with the total
 * once synchronisation reports that it is done. The message offers to save the copies as a JSON
 * file. Pruning is a separate call that removes copies by age.
 */
import { dayMs } from '@common/wallTime'
import { getLoaded, inOneStep, removeRecord, subscribeToChanges } from '@/core/records'
import { safetyCopies } from '@/data/records/syncMarks'
import { SYNC_EVENTS, SYNC_STATUS, syncEngine } from '@/data/sync'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { toIsoDay } from '@/shared/utils/dates'
import { saveFile } from '@/shared/utils/io/saveFile'

const keptMs = 30 * dayMs

function saveOriginals() {
  // Read at the click, not when the message appears, so the file may differ from the number
  // announced.
  const content = JSON.stringify(getLoaded(safetyCopies), null, 2)
  const file = new Blob([content], { type: 'application/json' })
  void saveFile(file, `kelvora-originals_${toIsoDay()}.json`) // `saveFile` says itself when it fails.
}

function announce(count: number) {
  showToast({
    type: 'info',
    persist: true,
    topic: 'unitedRecords',
    title: translate('sync.united.title', 'Brought together'),
    message:
      count === 1
        ? translate(
            'sync.united.one',
            'One record was here and in the cloud, and differed. Where it did, the later edit was kept.',
          )
        : translate(
            'sync.united.many',
            '{count} records were here and in the cloud, and differed. Where they did, the later edit was kept.',
            { count },
          ),
    action: { label: translate('sync.united.save', 'Save the originals'), onClick: saveOriginals },
  })
}

/** At the first sign-in on a device with data: one message counts what had to be united. Answers how to stop. */
export function watchUnitedRecords(): () => void {
  let count = 0
  const stops = [
    subscribeToChanges((changes) => {
      count += changes.filter(({ key, after }) => key === safetyCopies.key && after).length
    }),
    syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, ({ detail }) => {
      // Other statuses keep the count for later. With two copies counted, the first SYNCED
      // announces 2 and resets the count, so a second SYNCED stays silent.
      if (!count || detail !== SYNC_STATUS.SYNCED) return
      announce(count)
      count = 0
    }),
  ]
  return () => {
    for (const stop of stops) stop()
  }
}

export function pruneSafetyCopies(now = Date.now()): void {
  // A copy of exactly 30 days stays, as the comparison is strict. An unreadable date parses to
  // NaN, which is never smaller, so that copy stays as well.
  const old = getLoaded(safetyCopies).filter(({ createdAt }) => Date.parse(createdAt) < now - keptMs)
  inOneStep(() => {
    for (const { id } of old) removeRecord(safetyCopies, id)
  })
}
