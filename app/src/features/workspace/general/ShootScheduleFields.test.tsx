import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { translate } from '@/i18n'
import type { ShootSchedule } from '@/types'
import { ShootScheduleFields } from './ShootScheduleFields'

function Page() {
  const [schedule, setSchedule] = useState<ShootSchedule>()
  return <ShootScheduleFields t={translate} schedule={schedule} onChange={setSchedule} />
}

test('only a period that was just added takes the focus', async () => {
  render(<Page />)
  expect(document.body).toHaveFocus()
  await userEvent.click(screen.getByRole('button', { name: 'Add period: Prep period' }))
  expect(screen.getAllByLabelText('Prep period: Start').at(-1)).toHaveFocus()
})

test('says why the days of a period are not counted', async () => {
  const check = (start: string, end: string) => {
    const shootingPeriods = [{ id: 'a', start, end }]
    const schedule = { prepPeriods: [], shootingPeriods, returnDays: [] }
    const { unmount } = render(<ShootScheduleFields t={translate} schedule={schedule} onChange={() => {}} />)
    const said = screen.getByLabelText('Shooting period: End').getAttribute('aria-invalid')
    unmount()
    return said
  }
  expect(check('2026-12-20', '2026-12-28')).toBeNull()
  expect(check('2026-12-20', '2026-12-02')).toBe('true')
  expect(check('2026-12-20', '2062-12-28')).toBe('true')
})
