import { expect, test } from 'vitest'
import { brokenGearOf } from './ownItemsOf'

test('a damage report begins with what came back broken, not with what is fine or missing', () => {
  const unit = (condition: 'ok' | 'damaged' | 'missing') => ({
    unitsByUnitId: { u: { componentsByCmpId: { body: { condition } } } },
  })
  const items = ['monitor', 'battery', 'lens'].map((id) => ({ id: `line-${id}`, gear_id: id, name: id }))
  const checkedItems = { monitor: unit('damaged'), battery: unit('missing'), lens: unit('ok') }
  expect(brokenGearOf({ id: 'r', items, returnNote: { checkedItems } })).toEqual(['monitor'])
})
