/*
 * Checks that a drive's verification report is noted on the copy it concerns, and on no other. The
 * directory lookup and the local copies are replaced, so the outcome rests on the records and the
 * report alone.
 */
import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import type { VerifyReport } from '@/data/offloads'
import { manyCopiedCards } from '../../../test/copiedCards'
import { getAppState, replaceAppState } from '../state'
import { noteDamagedCopies } from './damagedCopies'

/**
 * An empty path from resolve means the very same folder, which makes this handle match the drive
 * that is looked up.
 */
const shuttle = { resolve: async () => [], keys: async function* () {} } as never as FileSystemDirectoryHandle

vi.mock('@/data/offloads/services/directories', () => ({
  findDirectory: async (id: string) => (id === 'Shuttle' ? shuttle : undefined),
}))

// This computer has made no copies.
vi.mock('./cardCopies', () => ({ follow: async () => {}, mostIssues: 200 }))

it('names a damaged file of a copy that another computer made, once however often its drive is checked', async () => {
  replaceAppState({ ...createEmptyState(), ...manyCopiedCards(1, 2) })
  // The path starts at the root of the drive, while the issue expected below starts inside the
  // card's folder.
  const report = { problems: [{ path: 'A001/Clips/1.mov', kind: 'unreadable' }] } as unknown as VerifyReport
  expect(await noteDamagedCopies(shuttle, report)).toEqual(['A001'])
  expect(await noteDamagedCopies(shuttle, report)).toEqual(['A001'])
  // The lists must match in length, so a second note of the same file would fail here.
  expect(getAppState().offloads).toMatchObject([
    {
      status: 'verification-issue',
      verificationIssues: [{ kind: 'differs', path: 'Clips/1.mov', details: 'Shuttle' }],
    },
    { status: 'completed', verificationIssues: [] },
  ])
})
