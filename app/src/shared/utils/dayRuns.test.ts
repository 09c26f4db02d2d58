import { expect, it } from 'vitest'
import { formatDays } from './dayRuns'

it('writes days that follow each other as periods, also over the turn of a year', () => {
  const days = ['2027-02-02', '2026-12-31', '2027-01-01', '2026-12-30', '2027-02-02']
  expect(formatDays(days)).toBe('30.12.2026 – 1.1.2027, 2.2.2027')
})
