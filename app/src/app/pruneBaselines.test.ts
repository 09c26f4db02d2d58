/*
 * Saves several versions of records, states which one is common with the server, and checks what
 * pruning leaves.
 */
import { expect, it } from 'vitest'
import { loadRecords, receivedRecords } from '@/core/records'
import { commonVersions } from '@/data/records/syncMarks'
import { createBaselineStorage, openBaselineDatabase } from '@/data/sync/conflicts/baselineStorage'
import { pruneBaselines } from './pruneBaselines'

it('keeps what own records and those of a colleague’s project last had in common with the server', async () => {
  // This clock stands at 0 while pruneBaselines goes by the real one, so the two are decades apart
  // on the same database.
  const years = createBaselineStorage(openBaselineDatabase(), () => 0)
  const versions: [string, string, number][] = [
    ['contacts', 'ida', 1],
    ['contacts', 'ida', 3],
    ['shots', 'beach', 2],
  ]
  await years.saveBaselines(
    versions.map(([type, entityId, rev]) => ({ type, entityId, rev, data: {}, hash: '', schemaVersion: 1 })),
  )
  await loadRecords(commonVersions)
  // Committed as received records, which pruning falls back to for ids that the setting records
  // don't hold.
  receivedRecords.commit([
    { key: commonVersions.key, id: 'contacts::ida', after: { id: 'contacts::ida', rev: 3, hash: '' } },
    {
      key: commonVersions.key,
      id: 'shots::beach',
      after: { id: 'shots::beach', rev: 2, hash: '', projectId: 'of a colleague' },
    },
  ])
  await pruneBaselines()
  // Version 1 of "ida" differs from the common version 3 and goes; 3 and 2 match theirs and stay.
  expect((await years.loadBaselines(versions)).map((found) => found?.rev)).toEqual([undefined, 3, 2])
})
