/*
 * Runs the ledger hook against the real record store, with entries posted as the app would post
 * them. The first test checks when books count as begun, the second that an account known only
 * through a category can still be added to the chart. Posting shows in the hook only after a
 * while, so the tests wait for the result before they go on.
 */
import { fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { postEntry } from '@/core/ledger'
import { addRecord, getRecords, loadRecords } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { getLists } from '@/data/records'
import { chartOfAccounts } from '@/data/records/chartOfAccounts'
import { expenseCategories } from '@/data/records/expenseCategories'
import { toIsoDay } from '@/shared/utils/dates'
import { AccountDialog } from './accounts/AccountDialog'
import { useLedger } from './useLedger'

beforeEach(async () => {
  // The state is emptied first and the lists are loaded into it afterwards; the other way round,
  // the reset would discard what was loaded.
  replaceAppState(createEmptyState())
  await Promise.all(getLists().map((kind) => loadRecords(kind)))
})

// isBegun looks for account numbers that begin with 2 or 9. Both cases book 50 to 1800, which does
// not count; 6000 does not either, while 2900 does.
it.each([
  ['wages, which say nothing of it', '6000', false],
  ['what there was, against own capital', '2900', true],
])('knows what a company had at the beginning after an entry by hand: %s', async (_, account, isBegun) => {
  const { result } = renderHook(useLedger, { wrapper: MemoryRouter })
  const { companyId } = result.current
  const legs = [
    { accountNumber: account, side: 'haben', amount: 50 },
    { accountNumber: '1800', side: 'soll', amount: 50 },
  ]
  postEntry({ date: toIsoDay(), legs }, companyId)
  // beginning is undefined until a year exists, and isBegun is false until then, so the first case
  // would pass too early without this wait.
  await waitFor(() => expect(result.current.beginning).toBeDefined())
  expect(result.current.isBegun).toBe(isBegun)
})

it('lets somebody say where an account stands that only a category has named so far', async () => {
  addRecord(expenseCategories, { code: '5100', nameDe: 'Material' })
  const legs = [
    { accountNumber: '5100', side: 'soll', amount: 50 },
    { accountNumber: '1800', side: 'haben', amount: 50 },
  ]
  const { result } = renderHook(useLedger, { wrapper: MemoryRouter })
  postEntry({ date: toIsoDay(), legs }, result.current.companyId)
  // The dialog below gets result.current as it is at that moment, so the category's name has to be
  // in the chart before it is rendered.
  await waitFor(() =>
    expect(result.current.model.chart).toContainEqual(expect.objectContaining({ name: 'Material' })),
  )
  const onCreated = vi.fn()
  render(<AccountDialog ledger={result.current} name="5100" onCreated={onCreated} onClose={() => {}} />, {
    wrapper: MemoryRouter,
  })
  fireEvent.change(screen.getByLabelText('Name'), { target: { value: 'Einkauf' } })
  fireEvent.click(screen.getByRole('button', { name: 'Add account' }))
  await waitFor(() => expect(onCreated).toHaveBeenCalled())
  // Exactly one record: the account was in the chart of the model before, but its own record comes
  // from the dialog.
  expect(getRecords(chartOfAccounts).filter(({ number }) => number === '5100')).toHaveLength(1)
})
