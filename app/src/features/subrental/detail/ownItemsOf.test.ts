import { expect, test } from 'vitest'
import { partUnits } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { buildNoteSheet, closingStamp } from '@/data/rental'
import { gearToReport } from './ownItemsOf'

const by = (...gear: OwnedGearItem[]) => new Map(gear.map((item) => [item.id, item]))

test('a damage report begins with what came back broken, and only then with what is missing, never with what is fine', () => {
  const unit = (condition: 'ok' | 'damaged' | 'missing', part = 'body') => ({
    unitsByUnitId: { u: { componentsByCmpId: { [part]: { condition } } } },
  })
  const items = ['monitor', 'battery', 'lens', 'camera'].map((id) => ({
    id: `line-${id}`,
    gear_id: id,
    name: id,
  }))
  const checkedItems = {
    monitor: unit('damaged'),
    battery: unit('missing'),
    lens: unit('ok'),
    camera: unit('missing', 'handle'),
  }
  expect(gearToReport({ id: 'r', items, returnNote: { checkedItems } }, new Map())).toEqual([
    { type: 'damaged', ids: ['monitor'], serials: [] },
    { type: 'lost', ids: ['battery'], serials: [] },
  ])
})

test.each([
  { name: 'with serial numbers', serial_numbers: ['C-1', 'C-2', 'C-3'], serials: ['C-2'] },
  { name: 'without serial numbers', serial_numbers: [], serials: [] },
])('a damage report names the lost one of several batteries, $name', ({ serial_numbers, serials }) => {
  const items = [{ id: 'line', gear_id: 'cells', name: 'Cells', quantity: 3 }]
  const cells = { id: 'cells', name: 'Cells', quantity: 3, serial_numbers }
  const second = { componentsByCmpId: { body: { condition: 'missing' as const } } }
  const returnNote = { checkedItems: { cells: { unitsByUnitId: { 'line:2': second } } } }
  const sheet = buildNoteSheet({ id: 'r', items, returnNote }, { kind: 'return' }, by(cells))
  const finalizedAt = '2026-03-01T18:00:00.000Z'
  const rental = { id: 'r', items, returnNote: { ...returnNote, ...closingStamp(sheet), finalizedAt } }
  expect(gearToReport(rental, by(cells))[1]).toEqual({ type: 'lost', ids: ['cells'], serials })
  const { rest, apart } = partUnits(cells, { id: 'lost', since: 'r', serials, count: 1 })
  expect(gearToReport(rental, by(rest, apart))[1]?.ids).toEqual(['lost'])
})
