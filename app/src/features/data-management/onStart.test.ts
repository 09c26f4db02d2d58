/*
 * Follows a shooting day that is deleted here and then returns with a received change, upon which
 * its transfer session has to come back.
 */
import { expect, it, vi } from 'vitest'
import { deleteShootingDay, getTransferSessions } from '@/core/data-management'
import { getRecord, receivedRecords } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { shootingDays } from '@/data/records/shootingDays'
import { manyCopiedCards } from '../../../test/copiedCards'
import startDataManagement from './onStart'

it('brings back the copies of a deleted day as soon as it hears that another device has gone on with it', async () => {
  replaceAppState({ ...createEmptyState(), ...manyCopiedCards(1, 1) })
  // Not awaited: the function subscribes to changes before its first `await`, so it is listening
  // once the call returns.
  void startDataManagement()
  const id = '2026-01-01'
  deleteShootingDay(id)
  expect(getTransferSessions(id)).toEqual([])
  const before = getRecord(shootingDays, id)
  receivedRecords.commit([{ key: shootingDays.key, id, before, after: { ...before, deletedAt: null } }])
  // Restoring begins with a dynamic import, so the session can't be there at once.
  await vi.waitFor(() => expect(getTransferSessions(id)).toHaveLength(1))
})
