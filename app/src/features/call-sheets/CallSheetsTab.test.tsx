import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { updateProject } from '@/core/projects'
import { getAppState, replaceAppState } from '@/core/state'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { toastStore } from '@/shared/services/showToast'
import type { Project } from '@/types'
import CallSheetsTab from './CallSheetsTab'

it('shows a day brief once after its form has brought it back', async () => {
  const brief = { locations: [], timeline: [], hotels: [], contacts: [], customInfos: [] }
  const shootDayBriefs = [{ ...brief, id: 'monday', date: '2027-01-04', title: 'Quay' }]
  const project = { id: 'p', name: 'P', categories: [], temporaryGear: [], shootDayBriefs } as Project
  replaceAppState({ ...getAppState(), projects: [project] })
  render(
    <MemoryRouter initialEntries={['/?brief=monday']}>
      <CallSheetsTab projectId="p" />
    </MemoryRouter>,
  )
  fireEvent.click(screen.getByText('Edit'))
  fireEvent.change(screen.getByLabelText('Production'), { target: { value: 'Harbor' } })
  await act(async () => void updateProject('p', (current) => ({ ...current, shootDayBriefs: [] })))
  fireEvent.click(screen.getByText('Save day brief'))
  expect(await screen.findByRole('heading', { name: 'Harbor' })).toBeVisible()
  expect(screen.queryByText('Quay')).toBeNull()
})

it('brings a deleted template back', async () => {
  const { preferences, ...state } = getAppState()
  const project = { id: 'p', name: 'P', categories: [], temporaryGear: [] } as unknown as Project
  const callSheetTemplates = [{ id: 'ad', name: 'Commercial', createdAt: '' }]
  replaceAppState({ ...state, preferences: { ...preferences, callSheetTemplates }, projects: [project] })
  render(
    <MemoryRouter>
      <CallSheetsTab projectId="p" />
    </MemoryRouter>,
  )
  fireEvent.click(screen.getByRole('button', { name: 'More' }))
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Delete template' }))
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Commercial' }))
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Delete?' }))
  expect(getAppState().preferences.callSheetTemplates).toEqual([])
  act(() => toastStore.getState().at(-1)?.action?.onClick())
  expect(getAppState().preferences.callSheetTemplates).toEqual(callSheetTemplates)
})

it('asks above a sheet where the day is shot, until somebody has said it', async () => {
  const shed = { id: 'shed', name: 'Shed', address: 'Dike 1', isPrimary: true }
  const pier = { id: 'pier', name: 'Pier', address: 'Harbor 2', sceneIds: ['s'] }
  const project = {
    id: 'p',
    name: 'P',
    categories: [],
    temporaryGear: [],
    productionHub: { shootLocations: [shed, pier] },
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [{ id: 'a', start: '2027-01-04', end: '2027-01-04' }],
      returnDays: [],
    },
    callSheets: [{ id: 'monday', date: '2027-01-04', title: 'Monday' }],
  } as unknown as Project
  const scene = { id: 's', project_id: 'p', scene_number: '4', heading: 'EXT. PIER' }
  const shot = {
    id: 'x',
    project_id: 'p',
    scene_id: 's',
    scene_number: '4',
    shot_number: '1',
    sort_index: 'a',
  }
  replaceAppState({
    ...getAppState(),
    projects: [project],
    scenes: [scene],
    shots: [{ ...shot, shoot_day: 1 }],
  })
  render(
    <MemoryRouter initialEntries={['/?sheet=monday']}>
      <appContexts.devices value={{ deviceCatalog: null } as DevicesSlice}>
        <CallSheetsTab projectId="p" />
      </appContexts.devices>
    </MemoryRouter>,
  )
  expect(await screen.findByText('The sheet leads to Shed, but scene 4 is shot at Pier.')).toBeVisible()
  fireEvent.click(screen.getByRole('button', { name: 'Keep Shed' }))
  expect(screen.queryByText(/is shot at Pier/)).toBeNull()
  expect(getAppState().projects[0]?.shootSchedule?.shootingPeriods[0]?.locationId).toBe('shed')
  // A place that falls through is no answer any more, also where the scene was linked to it, too.
  const fallen = { ...shed, status: 'rejected', sceneIds: ['s'] }
  act(() => {
    updateProject('p', (current) => ({ ...current, productionHub: { shootLocations: [fallen, pier] } }))
  })
  expect(screen.queryByRole('button', { name: 'Keep Shed' })).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Use Pier' }))
  expect(getAppState().projects[0]?.shootSchedule?.shootingPeriods[0]?.locationId).toBe('pier')
})

it('keeps the sheet of a night shoot above that of the next evening until its night is over', () => {
  const project = {
    id: 'p',
    name: 'P',
    categories: [],
    temporaryGear: [],
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [{ id: 'a', start: '2027-02-06', end: '2027-02-07' }],
      returnDays: [],
    },
    callSheets: [
      { id: 'sunday', date: '2027-02-07', title: 'Second show' },
      { id: 'saturday', date: '2027-02-06', title: 'First show', schedule: { crewCall: '14:00' } },
    ],
  } as unknown as Project
  replaceAppState({ ...getAppState(), projects: [project] })
  const titlesAt = (time: string) => {
    vi.useFakeTimers({ now: new Date(time), toFake: ['Date'] })
    const { unmount } = render(
      <MemoryRouter>
        <CallSheetsTab projectId="p" />
      </MemoryRouter>,
    )
    const titles = screen.getAllByText(/ show$/).map(({ textContent }) => textContent)
    unmount()
    return titles
  }
  try {
    expect(titlesAt('2027-02-07T00:45')).toEqual(['First show', 'Second show'])
    expect(titlesAt('2027-02-07T09:00')).toEqual(['Second show', 'First show'])
  } finally {
    vi.useRealTimers()
  }
})
