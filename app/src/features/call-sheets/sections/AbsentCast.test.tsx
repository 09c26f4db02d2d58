import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { replaceAppState } from '@/core/state'
import { emptyDayPlan } from '@/data/call-sheets/testing/emptyDayPlan'
import { createEmptyState } from '@/data/createEmptyState'
import { AbsentCast } from './AbsentCast'
import type { SectionProps } from './sectionProps'

it('names who can’t come on a day on which they play, not on the others of the sheet', () => {
  const first = '2027-01-04'
  const second = '2027-01-05'
  const roles = ['Marta', 'Jost'].map((name) => ({ id: name, name }))
  const availability = [{ id: 'a', from: second, to: second, status: 'unavailable' }]
  const characters = roles.map((role) => ({ ...role, project_id: 'p', availability }))
  replaceAppState({ ...createEmptyState(), characters: characters as never })
  const sheet = {
    id: 's',
    isMultiDay: true,
    date: first,
    selectedDates: [first, second],
    snapshot: { cast: roles },
    daySnapshots: { [second]: { cast: roles.slice(0, 1) } },
  }
  const props = { project: { id: 'p' }, sheet, date: first, liveData: { dayPlan: emptyDayPlan } }
  render(<AbsentCast {...(props as unknown as SectionProps)} />, { wrapper: MemoryRouter })
  expect(screen.getByText(/^Can’t come that day/)).toHaveTextContent(/: Marta$/)
})
