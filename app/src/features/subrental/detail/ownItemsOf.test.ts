import { expect, test } from 'vitest'
import { brokenGearOf, brokenSerialsOf } from './ownItemsOf'

test('a damage report begins with what came back broken, not with what is fine or missing', () => {
  const unit = (condition: 'ok' | 'damaged' | 'missing') => ({
    unitsByUnitId: { u: { componentsByCmpId: { body: { condition } } } },
  })
  const items = ['monitor', 'battery', 'lens'].map((id) => ({ id: `line-${id}`, gear_id: id, name: id }))
  const checkedItems = { monitor: unit('damaged'), battery: unit('missing'), lens: unit('ok') }
  expect(brokenGearOf({ id: 'r', items, returnNote: { checkedItems } })).toEqual(['monitor'])
})

test('a damage report names the broken one of several batteries', () => {
  const items = [{ id: 'line', gear_id: 'cells', name: 'Cells', quantity: 3 }]
  const cells = { id: 'cells', name: 'Cells', quantity: 3, serial_numbers: ['C-1', 'C-2', 'C-3'] }
  const second = { componentsByCmpId: { body: { condition: 'damaged' as const } } }
  const returnNote = { checkedItems: { cells: { unitsByUnitId: { 'line:2': second } } } }
  expect(brokenSerialsOf({ id: 'r', items, returnNote }, new Map([['cells', cells]]))).toEqual(['C-2'])
})
