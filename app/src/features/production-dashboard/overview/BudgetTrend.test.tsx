import { dayNumber } from '@common/wallTime'
import { render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { BudgetTrend } from './BudgetTrend'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 3, 10, 12) }))
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it.each([
  ['in words where there is room', false, ['20k over plan', '', '15k under plan', '']],
  ['as figures on a phone', true, ['+20k', '', '−15k', '']],
])('says of each month how far it is from the plan, %s', (_, isPhone, gaps) => {
  const { matchMedia } = window
  vi.spyOn(window, 'matchMedia').mockImplementation((query) =>
    Object.defineProperty(matchMedia.call(window, query), 'matches', { value: isPhone }),
  )
  // 1,000 a day
  const plans = [{ budget: 100_000, first: dayNumber('2026-01-22'), last: dayNumber('2026-05-01') }]
  const months = [
    { month: '2026-01', cost: 30_000, labor: 0 },
    { month: '2026-02', cost: 30_000, labor: 9_000 }, // 38,000 were planned
    { month: '2026-04', cost: 55_000, labor: 9_000 }, // 79,000 until today
    { month: '2026-05', cost: 55_000, labor: 9_000 },
  ]
  render(<BudgetTrend months={months} spent={64_000} plans={plans} />)
  const shown = screen.getAllByRole('listitem').map((month) => {
    const gap = month.querySelector('.ui-badge')
    return (isPhone ? gap?.querySelector('[aria-hidden]') : gap)?.textContent ?? ''
  })
  expect(shown).toEqual(gaps)
})
