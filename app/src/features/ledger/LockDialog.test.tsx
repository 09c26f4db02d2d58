import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { lockYear } from '@/core/ledger'
import { syncEngineState } from '@/data/sync'
import { LockDialog } from './LockDialog'
import type { Ledger } from './useLedger'

vi.mock('@/core/ledger', async (load) => ({ ...(await load<object>()), lockYear: vi.fn() }))

test('locks no year for good while receipts of another device may wait for the encryption password', async () => {
  const model = { fiscalYear: { start: '2025-01-01', end: '2025-12-31' }, journal: [], vatChanges: [] }
  const ledger = {
    model,
    companyId: 'own',
    yearName: '2025',
    lockProblem: null,
    unbooked: { count: 0, sum: 0 },
  }
  const open = () =>
    render(<LockDialog ledger={{ ...ledger, stay: () => {} } as unknown as Ledger} onClose={() => {}} />)
  const press = () => fireEvent.click(screen.getByRole('button', { name: 'Lock 2025' }))
  syncEngineState.lockedCount = 1
  const { unmount } = open()
  press()
  expect(screen.getByRole('button', { name: 'Unlock' })).toBeVisible()
  unmount()
  expect(lockYear).not.toHaveBeenCalled()
  syncEngineState.lockedCount = 0
  open()
  press()
  await vi.waitFor(() => expect(lockYear).toHaveBeenCalledOnce())
})
