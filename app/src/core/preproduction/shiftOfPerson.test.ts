/*
 * Compares the shifts of the owner with those of an editor in one shared project, for sixteen user
 * ids, and expects no overlap.
 */
import { expect, test, vi } from 'vitest'
import { addRecord, updateRecord } from '@/core/records'
import { getCurrentUid } from '@/data/auth'
import { sharedProjects } from '@/data/records/sharedProjects'
import { shiftOfPerson } from './shiftOfPerson'

vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getCurrentUid: vi.fn() }))

test('what the owner of a shared project adds never hides what somebody else adds meanwhile', () => {
  // The ids differ only in their first character; the digits alone give six consecutive
  // remainders, so the editors cover all shifts from 8 to 48.
  const people = [...'0123456789abcdef'].map((start) => `${start}f0c9a52-7d1e-4b86-a3c4-5e9d2f7b1083`)
  const shiftsAs = (role: 'owner' | 'editor') => {
    updateRecord(sharedProjects, 'p', { role })
    return people.map((uid) => {
      vi.mocked(getCurrentUid).mockReturnValue(uid)
      return shiftOfPerson('p')
    })
  }
  addRecord(sharedProjects, { id: 'p', role: 'owner' } as never)
  const ofOwners = new Set(shiftsAs('owner'))
  expect(shiftsAs('editor').filter((shift) => ofOwners.has(shift))).toEqual([])
})
