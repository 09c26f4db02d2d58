import { expect, it } from 'vitest'
import { updateRow } from '../cameras/packageRow'
import { withItemField } from './gearItemOps'

const offered = { customRate: 300, agreedRate: 300 }

it.each([
  ['what a rental house offered for each', 'rental', offered, { customRate: 200, agreedRate: 200 }],
  ['what somebody typed for the row', 'rental', { ...offered, customRate: 280 }, { customRate: 280 }],
  ['what a colleague agreed to', 'shared_connected_crew', offered, offered],
])('reckons with one unit less by %s', (_, type, price, expected) => {
  const supplier = { id: 'a', type, quantity: 3, ...price }
  const row = { id: 'row', name: 'Camera', quantity: 3, providerAssignments: [supplier] }
  expect(withItemField(row, 'quantity', 2).providerAssignments).toMatchObject([{ quantity: 2, ...expected }])
})

it('pays for a camera that joins those of an offer as for each of them, and no longer once it leaves', () => {
  const need = (quantity: number) => ({
    name: 'Camera',
    category: 'Camera',
    quantity,
    forceQuantity: true,
    cameras: ['A Cam', 'B Cam', 'C Cam'].slice(0, quantity),
  })
  const supplier = { id: 'a', type: 'rental', quantity: 2, ...offered }
  const two = updateRow({ id: 'row', name: 'Camera', quantity: 2, providerAssignments: [supplier] }, need(2))
  const three = updateRow(two, need(3))
  expect(three.providerAssignments).toMatchObject([{ quantity: 3, customRate: 450 }])
  expect(updateRow(three, need(2)).providerAssignments).toMatchObject([{ quantity: 2, customRate: 300 }])
})
