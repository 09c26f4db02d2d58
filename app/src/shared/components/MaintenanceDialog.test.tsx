import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getRecord, getRecords, removeRecord, updateRecord } from '@/core/records'
import { logMaintenance } from '@/core/rental'
import { timelineEvents } from '@/data/records/timelineEvents'
import { MaintenanceDialog } from './MaintenanceDialog'

const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } })

it('leaves what was corrected elsewhere meanwhile, and brings back work that was deleted', () => {
  const event = logMaintenance({
    owned_gear_id: 'lens',
    type: 'maintenance',
    provider: '',
    notes: '',
    date: '2027-01-04',
    cost: 80,
  })
  const open = () =>
    render(<MaintenanceDialog items={[{ value: 'lens', label: 'Lens' }]} event={event} onClose={() => {}} />)
  const { unmount } = open()
  act(() => void updateRecord(timelineEvents, event.id, { cost: 95 }))
  type('Notes', 'New mount')
  fireEvent.click(screen.getByText('Save'))
  expect(getRecord(timelineEvents, event.id)).toMatchObject({ cost: 95, notes: 'New mount' })
  unmount()

  open()
  type('Notes', 'New mount, greased')
  act(() => void removeRecord(timelineEvents, event.id))
  fireEvent.click(screen.getByText('Save'))
  expect(getRecords(timelineEvents)).toMatchObject([{ cost: 95, notes: 'New mount, greased' }])
})
