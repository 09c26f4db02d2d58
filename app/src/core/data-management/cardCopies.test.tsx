import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import type { CopyProgress } from '@/data/offloads'
import { noteDamage } from '@/data/offloads/services/cardCopies'
import { manyCopiedCards } from '../../../test/copiedCards'
import { getAppState, replaceAppState } from '../state'
import { useCopies } from './cardCopies'

/**
 * Hoisted because the mock factory runs before the imports, and filled in before the hook is
 * rendered.
 */
const copy = vi.hoisted(() => ({ progress: {} as CopyProgress }))
vi.mock('@/data/offloads/services/cardCopies', () => {
  let tell = (_changed: CopyProgress) => {}
  // One map for good: useSyncExternalStore needs the same snapshot while nothing has changed, or
  // it would render without end.
  const copies = new Map()
  return {
    getCopies: () => copies,
    loadCopies: async () => tell(copy.progress),
    noteDamage: vi.fn(async () => {}),
    subscribeToCopies: (listener: typeof tell) => {
      tell = listener
      return () => {}
    },
  }
})

it('believes another computer that has found damage in a copy of this one', async () => {
  const { offloads: [whole] = [], ...copied } = manyCopiedCards(1, 1)
  if (!whole) throw new Error('There is one copy')
  const offload = {
    ...whole,
    status: 'verification-issue' as const,
    verificationIssues: [{ kind: 'differs', path: 'Clips/1.mov', details: 'Shuttle' }],
    updatedAt: '2026-01-02T09:00:00Z',
  }
  replaceAppState({ ...createEmptyState(), ...copied, offloads: [offload] })
  const drives = ['Shuttle', 'Archive'].map((label) => ({ root: label, label, copiedBytes: 1 }))
  // Thirteen hours before the record's last change, so the record counts as news.
  const readyAt = Date.parse('2026-01-01T20:00:00Z')
  copy.progress = { id: whole.id, status: 'completed', readyAt, drives, problems: [] } as never
  renderHook(useCopies)
  await waitFor(() =>
    expect(noteDamage).toHaveBeenCalledWith(whole.id, 'Shuttle', new Map([['Clips/1.mov', 'differs']])),
  )
  // Saving the progress would have put "completed" over the damage.
  expect(getAppState().offloads).toEqual([offload])
})
