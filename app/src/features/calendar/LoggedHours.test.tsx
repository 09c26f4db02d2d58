import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { LoggedHours } from './LoggedHours'

const logged = (totalHours: number, tier: 'normal' | 'overtime') => ({ totalHours, thresholdHours: 10, tier })

test('a day shows its logged hours, and against which limit they count', () => {
  const { container, rerender } = render(<LoggedHours logged={logged(11, 'overtime')} />)
  expect(screen.getByTitle('11:00 h Overtime (10 h threshold)').textContent).toBe('11:00 h Overtime')
  rerender(<LoggedHours logged={logged(0, 'normal')} />)
  expect(container.innerHTML).toBe('')
})
