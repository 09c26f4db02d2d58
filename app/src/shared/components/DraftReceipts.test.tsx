/*
 * Checks that the notice about draft receipts agrees with the sums it stands above: project costs
 * include drafts, the overview of the books leaves them out. The same expenses feed both
 * calculations and the notice.
 */
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { buildOverviewSummary, buildProjectProfitability } from '@/data/accounting/overview'
import type { Expense } from '@/data/records/expenses'
import { DraftReceipts } from './DraftReceipts'

const fuel = { linkedProjectId: 'p', amountOriginal: 100, amountEur: 100, occurredAt: '2026-03-02' }
/**
 * An expense without a status is a draft, and the deleted one must count nowhere.
 */
const expenses: Expense[] = [
  { ...fuel, id: 'draft' },
  { ...fuel, id: 'done', status: 'final' },
  { ...fuel, id: 'gone', deleted: true },
]
const march = { from: '2026-03-01', to: '2026-03-31' }

it('says where drafts count, as the sums below do', () => {
  const { totals } = buildProjectProfitability([{ id: 'p' }], { expenses, dateRange: march })
  const books = { expenses, invoices: [], expenseCategories: [], isSmallBusiness: false } as never
  // 200 is the draft plus the finished receipt, 100 the finished one alone; the deleted one would
  // add another 100.
  expect([totals.directCostNet, buildOverviewSummary(march, books).expenses]).toEqual([200, 100])

  const notice = (areCounted: boolean, range = march) => (
    <MemoryRouter>
      <DraftReceipts {...{ expenses, areCounted, range }} />
    </MemoryRouter>
  )
  const { rerender } = render(notice(true))
  expect(screen.getByText(/1 receipt is still a draft. It counts here/)).toBeVisible()
  rerender(notice(false))
  expect(screen.getByText(/1 receipt is still a draft, and missing here/)).toBeVisible()
  // The draft is from March, so a range in April leaves nothing to tell.
  rerender(notice(false, { from: '2026-04-01', to: '2026-04-30' }))
  expect(screen.queryByText(/draft/)).toBeNull()
})
