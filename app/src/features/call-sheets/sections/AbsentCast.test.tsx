/*
 * Checks whom the notice about absent actors names. One test spreads roles over two days, the
 * others vary how a single row of the cast names its role and actor. Each puts the characters into
 * the app state and hands the component a sheet with the few fields it needs.
 */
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
  // Both actors are away on the second day and free on the first.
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
  // Jost plays on the first day alone, so his absence on the second doesn't matter. Marta is in
  // both snapshots and is named.
  expect(screen.getByText(/^Can’t come that day/)).toHaveTextContent(/: Marta$/)
})

const away = 'Can’t come that day: '
// Each row gives a title, the row of the sheet and the text expected. The first two have an id
// that no character has, so they are matched by name. The last two keep the planned id and differ
// in the actor.
it.each([
  ['a role that was written there by hand', { id: 'typed', name: 'anna ' }, `${away}anna`],
  [
    'her by name in a role of the day',
    { id: 'typed', name: 'Guest', actor: 'Marta Kessler' },
    `${away}Marta Kessler`,
  ],
  ['her in a shorter form', { id: 'anna', actor: 'M. Kessler' }, `${away}M. Kessler`],
  ['somebody else in her role', { id: 'anna', actor: 'Nele Kamp' }, ''],
])('heeds who is called: %s', (_, row, expected) => {
  const date = '2027-01-04'
  const anna = { id: 'anna', name: 'Anna', actor: 'Marta Kessler' }
  const availability = [{ id: 'a', from: date, to: date, status: 'unavailable' }]
  replaceAppState({
    ...createEmptyState(),
    characters: [{ ...anna, project_id: 'p', availability }] as never,
  })
  // Rows with her id get a snapshot that plans her, which makes their actor a change to the plan.
  // Typed rows stand on the sheet alone.
  const isPlanned = row.id === anna.id
  const sheet = { id: 's', date, cast: [row], snapshot: { cast: isPlanned ? [anna] : [] } }
  const props = { project: { id: 'p' }, sheet, date, liveData: { dayPlan: emptyDayPlan } }
  const { container } = render(<AbsentCast {...(props as unknown as SectionProps)} />, {
    wrapper: MemoryRouter,
  })
  // The text is trimmed, so "anna " is expected as "anna". An empty text means that no notice was
  // rendered.
  expect(container.textContent?.trim()).toBe(expected)
})
