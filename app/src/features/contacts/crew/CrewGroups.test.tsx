import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { getPreference, setPreferences } from '@/core/state'
import { toastStore } from '@/shared/services/showToast'
import { CrewGroups } from './CrewGroups'

it('brings a deleted group back with one press', () => {
  const crewGroups = [{ id: 'g', name: 'Camera department', emails: ['ada@example.org'] }]
  setPreferences({ crewGroups })
  render(<CrewGroups colleagues={[]} />, { wrapper: MemoryRouter })
  fireEvent.click(screen.getByRole('button', { name: /Camera department/ }))
  for (const name of ['Delete group', /Delete/]) fireEvent.click(screen.getByRole('button', { name }))
  expect(getPreference('crewGroups', null)).toEqual([])
  act(() => toastStore.getState()[0]?.action?.onClick())
  expect(getPreference('crewGroups', null)).toEqual(crewGroups)
})
