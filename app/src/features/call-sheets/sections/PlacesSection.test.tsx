/*
 * Checks that the hospital search is usable when the project gives a plain location text and no
 * list of shoot locations.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { emptyDayPlan } from '@/data/call-sheets/testing/emptyDayPlan'
import { PlacesSection } from './PlacesSection'
import type { SectionProps } from './sectionProps'

it('looks for hospitals around the location of a project that has no list of places', () => {
  // There is no productionHub, so the location text is the one place given. The cast allows a
  // partial project and sheet.
  const props = {
    project: { id: 'p', name: 'P', categories: [], temporaryGear: [], location: 'Wittsand' },
    sheet: { id: 's' },
    date: '2027-01-04',
    liveData: { dayPlan: emptyDayPlan },
    editSheet: () => {},
  } as unknown as SectionProps
  render(<PlacesSection {...props} />)
  const button = screen.getByRole('button', { name: 'Find hospitals nearby' })
  // The state is read from aria-disabled; the native disabled attribute is not examined.
  expect(button).not.toHaveAttribute('aria-disabled', 'true')
})
