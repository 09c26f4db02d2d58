/*
 * Checks that an approved cost of a crew member shows up beside an empty list of own expenses,
 * following it from the mocked server list through `useProjectCosts`.
 */
import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { actAs } from '@/data/auth/authState'
import { loadSubmittedExpenses } from '@/data/billing/services/submittedExpenses'
import { useProjectCosts } from '.'

vi.mock('@/data/billing/services/submittedExpenses')

it('counts what the crew was promised once no project is shared any more', async () => {
  actAs({ uid: 'helene', email: '', displayName: '', fullName: '', photoURL: null })
  const row = {
    expense_id: 'taxi',
    project_id: 'p',
    crew_uid: 'ivo',
    owner_uid: 'helene',
    status: 'approved',
    details: { amountOriginal: 40 },
    events: [],
  }
  vi.mocked(loadSubmittedExpenses).mockResolvedValue({ listReceived: async () => [row] } as never)
  const { result } = renderHook(() => useProjectCosts([], 'p'))
  // The first render still returns the own list, empty here, because the query has no data yet.
  await waitFor(() => expect(result.current).toEqual([expect.objectContaining({ amountOriginal: 40 })]))
})
