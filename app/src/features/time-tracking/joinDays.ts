import { addRecord, getRecords, inOneStep, loadRecords, removeRecord, updateRecords } from '@/core/records'
import { actingUid } from '@/data/auth'
import { expenses } from '@/data/records/expenses'
import { timeEntries } from '@/data/records/timeEntries'
import { timeEntryVersions } from '@/data/records/timeEntryVersions'
import { joinDoubledDays } from '@/data/time-tracking'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'

const step = { isAutomatic: true }

/** Makes one day of each that was noted more than once, so that it is paid once; its receipts stay with it. */
export async function joinDays(): Promise<void> {
  await loadRecords(expenses)
  inOneStep(() => {
    const joined = joinDoubledDays(getRecords(timeEntries))
    const dayOf = new Map(joined.flatMap(({ day, doubles }) => doubles.map(({ id }) => [id, day.id])))
    for (const { day, doubles } of joined) {
      addRecord(timeEntries, day, step)
      for (const entry of doubles) {
        // Nothing that somebody typed is lost.
        addRecord(
          timeEntryVersions,
          {
            id: stableId(`${entry.id}/joined`),
            entryId: day.id,
            snapshotData: entry,
            userId: actingUid(),
            versionCreatedAt: nowIso(),
            reason: 'joined',
          },
          step,
        )
        removeRecord(timeEntries, entry.id, step)
      }
    }
    updateRecords(
      expenses,
      (all) =>
        all.map((expense) => {
          const linkedTimeEntryId = dayOf.get(expense.linkedTimeEntryId ?? '')
          return linkedTimeEntryId ? { ...expense, linkedTimeEntryId } : expense
        }),
      step,
    )
  }, step)
}
