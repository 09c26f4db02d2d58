import { dayNumber, toDay } from '@common/wallTime'
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { addRecord, loadRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { CoverNote, type LapsesOn } from './CoverMark'

it('names the same first day without insurance in each month of a shoot', async () => {
  await loadRecords(ownedGear)
  addRecord(ownedGear, { id: 'zoom', label: 'Zoom' })
  const project = createProject({ name: 'Nordkap' })
  const lapsesOn: LapsesOn = (day) =>
    day < dayNumber('2027-01-21')
      ? []
      : [{ day: toDay(day), project, gear: new Map([['expired', ['zoom']]]) }]
  render(
    <appContexts.devices value={{} as DevicesSlice}>
      {['2027-01-10', '2027-02-10'].map((day) => (
        <CoverNote key={day} day={dayNumber(day)} today={dayNumber('2027-01-02')} lapsesOn={lapsesOn} />
      ))}
    </appContexts.devices>,
    { wrapper: MemoryRouter },
  )
  const text = 'Zoom in Nordkap, from 21.1. on: Policy has expired'
  expect(screen.getAllByRole('link').map(({ textContent }) => textContent)).toEqual([text, text])
})
