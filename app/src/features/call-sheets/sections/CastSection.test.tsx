import { act, render, renderHook, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { addRecord } from '@/core/records'
import { emptyDayPlan } from '@/data/call-sheets/testing/emptyDayPlan'
import { scenes } from '@/data/records/scenes'
import { useDismissedCast } from '@/shared/hooks/projects/useDismissedCast'
import { CastSection } from './CastSection'
import type { SectionProps } from './sectionProps'

it('asks for no role that somebody has closed among the characters', () => {
  addRecord(scenes, {
    project_id: 'p',
    scene_number: '1',
    heading: 'INT. CAFÉ',
    body_text: 'EBBA drinks. COLA glitters.',
  })
  const props = {
    project: { id: 'p', name: 'P', categories: [], temporaryGear: [] },
    sheet: { id: 's', date: '2027-01-04' },
    date: '2027-01-04',
    liveData: { dayPlan: emptyDayPlan },
    editSheet: () => {},
  } as unknown as SectionProps
  render(<CastSection {...props} />, { wrapper: MemoryRouter })
  expect(screen.getByText(/not yet in the cast/)).toHaveTextContent(/: Ebba, Cola$/)
  const { result } = renderHook(() => useDismissedCast('p'))
  act(() => result.current.setDismissed('Cola;'))
  expect(screen.getByText(/not yet in the cast/)).toHaveTextContent(/: Ebba$/)
})
