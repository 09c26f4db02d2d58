/*
 * Checks the notice about roles that speak in the script but are missing from the cast. The sheet
 * is opened twice, to see that closed names stay closed and new ones still show.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { replaceAppState } from '@/core/state'
import { emptyDayPlan } from '@/data/call-sheets/testing/emptyDayPlan'
import { createEmptyState } from '@/data/createEmptyState'
import { CastSection } from './CastSection'
import type { SectionProps } from './sectionProps'

const missing = /^In the script, not yet in the cast/

function openWithScript(...speakers: string[]) {
  // Three blocks for each speaker: the name, a line of speech and a blank one that ends it.
  const body_text = speakers.map((name) => `<div>${name}</div><div>Hello.</div><div></div>`).join('')
  const scenes = [{ id: 's1', project_id: 'p', scene_number: '1', heading: 'INT. BARN - DAY', body_text }]
  replaceAppState({ ...createEmptyState(), scenes: scenes as never })
  // With an empty day plan no scene belongs to this day, so the whole script counts.
  const sheet = { id: 's', date: '2027-01-04', selectedDates: ['2027-01-04'], snapshot: {} }
  const props = { project: { id: 'p' }, sheet, liveData: { dayPlan: emptyDayPlan }, editSheet: () => {} }
  return render(<CastSection {...(props as unknown as SectionProps)} />, { wrapper: MemoryRouter })
}

it('names missing roles until somebody closes the notice, and later ones again', () => {
  const { unmount } = openWithScript('WIRELESS SET')
  expect(screen.getByText(missing)).toHaveTextContent(/: Wireless Set$/i)
  fireEvent.click(screen.getByRole('button', { name: 'Dismiss' }))
  expect(screen.queryByText(missing)).toBeNull()
  // The second opening has to read the closed names from where they were kept, not from a
  // component that still lives. The app state is replaced as well.
  unmount()
  openWithScript('WIRELESS SET', 'MARTA')
  // The pattern starts right after the colon, so it would fail if Wireless Set were named again.
  expect(screen.getByText(missing)).toHaveTextContent(/: Marta$/i)
})
