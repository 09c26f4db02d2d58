import { expect, test, vi } from 'vitest'
import { addRecord, getRecord } from '@/core/records'
import { ClosedRecordError } from '@/data/changes'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { syncBackupStorage } from '@/data/sync/cloud-backups'
import { restoreCloudBackup } from './restoreCloudBackup'

test.each([
  ['a draft comes back as it was', {}, 'Before'],
  ['what was signed since stays', { renter_signature: 'data:,' }, 'Now'],
])('of a rental that two devices have changed %s', async (_, since, name) => {
  const now = addRecord(rentalTransactions, { name: 'Now', ...since } as RentalTransaction)
  const { renter_signature, ...older } = now
  const content = { type: 'rentalTransactions', data: { ...older, name: 'Before' } }
  vi.spyOn(syncBackupStorage, 'downloadCloudBackup').mockResolvedValue(content)
  const restored = restoreCloudBackup('me', 'conflict')
  if (name === 'Now') await expect(restored).rejects.toThrow(ClosedRecordError)
  else await restored
  expect(getRecord(rentalTransactions, now.id)).toMatchObject({ ...since, name })
})
