import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { addOwnedGear, deleteOwnedGear } from '@/core/owned-gear'
import { getRecord, useRecord } from '@/core/records'
import { createSubrental } from '@/core/rental'
import { ownedGear } from '@/data/records/ownedGear'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { GearFactsContext, type NamedPlace } from '../list/gearFacts'
import { GearDetail } from './GearDetail'

function Detail({ id }: { id: string }) {
  const item = { ...useRecord(ownedGear, id), __title: 'Dolly', __category: '', __partUnits: 0 } as ListedGear
  const ignore = () => {}
  return (
    <GearDetail
      item={item}
      categoryName={() => ''}
      titleOf={() => undefined}
      removal={{} as never}
      onEdit={ignore}
      onOpen={ignore}
      onClose={ignore}
    />
  )
}

it('notes one work as done, not that of next year as well, where somebody presses twice', () => {
  const yearly = { recurring: true, interval_value: 1, interval_unit: 'years' as const }
  const work = { id: 'oil', type: 'cleaning' as const, due_date: '2027-01-04', completed: false, ...yearly }
  const [dolly] = addOwnedGear([{ label: 'Dolly', maintenance_schedule: [work] as never }])
  const id = dolly?.id ?? ''
  render(<Detail id={id} />, { wrapper: MemoryRouter })
  for (const detail of [1, 2]) fireEvent.click(screen.getByRole('button', { name: 'Done' }), { detail })
  const done = getRecord(ownedGear, id)?.maintenance_schedule?.map(({ completed }) => completed)
  expect(done).toEqual([true, false])
})

it('says that an item is lost while the shoot goes on that had it', () => {
  const [drone] = addOwnedGear([{ label: 'Drone', status: 'lost' }])
  const id = drone?.id ?? ''
  const place = {
    id: 'p',
    kind: 'project',
    name: 'Kaltes Ufer',
    color: '',
    units: 1,
    until: 20_800,
  } as NamedPlace
  const facts = { places: new Map([[id, [place]]]), uses: new Map(), projects: new Map(), sets: new Map() }
  render(
    <GearFactsContext value={facts}>
      <Detail id={id} />
    </GearFactsContext>,
    { wrapper: MemoryRouter },
  )
  expect(screen.getByText('Lost')).toBeVisible()
  expect(screen.getByRole('link', { name: 'Kaltes Ufer' })).toBeVisible()
})

it('calls nothing free that was deleted: it may have been sold', () => {
  const [lens] = addOwnedGear([{ label: 'Velden 85' }])
  const id = lens?.id ?? ''
  render(<Detail id={id} />, { wrapper: MemoryRouter })
  expect(screen.getByText('Free')).toBeVisible()
  act(() => void deleteOwnedGear([id]))
  expect(screen.queryByText('Free')).toBeNull()
})

it('marks a planned repair that was only ticked off in what an item has earned, as its history does', () => {
  const repair = { id: 'mount', type: 'repair', completed: true, completed_at: '2026-02-01', notes: '' }
  const [lens] = addOwnedGear([
    { label: 'Velden 35', purchase_date: '2026-01-01', maintenance_schedule: [repair] as never },
  ])
  const id = lens?.id ?? ''
  const days = { start_date: '2026-03-02', end_date: '2026-03-04' }
  createSubrental({ ...days, status: 'completed', items: [{ id: 'l', gear_id: id, quantity: 1, price: 50 }] })
  render(<Detail id={id} />, { wrapper: MemoryRouter })
  expect(screen.getByText(/Marks at the bottom are repairs/)).toBeVisible()
})
