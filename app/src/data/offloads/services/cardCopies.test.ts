/*
 * Checks that `startCopy` refuses a job without a card or without drives, and one in a shell that
 * has `copy.start` but isn't up to copying.
 */
import { expect, it, vi } from 'vitest'
import { getCopies, startCopy } from './cardCopies'

const job = { id: 'one', cardLabel: 'A001', sourceRoot: '/Volumes/A001', folder: ['A001'] }
const destinations = [{ root: '/Volumes/Shuttle', label: 'Shuttle' }]

it('begins nothing without a card, a drive, or a shell that can copy', async () => {
  vi.stubGlobal('kvrDesktopShell', { copy: { start: vi.fn() } })
  await expect(startCopy({ ...job, destinations, sourceRoot: '' })).rejects.toThrow(
    'job.sourceRoot is required',
  )
  await expect(startCopy({ ...job, destinations: [] })).rejects.toThrow(
    'at least one destination is required',
  )
  await expect(startCopy({ ...job, destinations })).rejects.toThrow(
    'startCopy: the Mac app is out of date for this feature — please update Kelvora.',
  )
  // A copy is shown only once its provider is found, so these refusals leave no failed copy
  // behind.
  expect(getCopies().size).toBe(0)
})
