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
