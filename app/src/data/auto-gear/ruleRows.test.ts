/*
 * Checks that a rental offer shrinks with its row: at 450 for three units, taking one off leaves
 * two for 300.
 */
import { expect, it } from 'vitest'
import { withoutUnits } from './ruleRows'

it('pays a rental house no longer for the unit of a camera that has left', () => {
  const offer = { id: 'r', type: 'rental', quantity: 3, customRate: 450, agreedRate: 450 }
  const cameraAssignments = ['A Cam', 'B Cam', 'C Cam']
  const row = { id: 'i', name: 'Monitor', quantity: 3, cameraAssignments, providerAssignments: [offer] }
  expect(withoutUnits(row, ['c cam'])).toMatchObject({
    quantity: 2,
    providerAssignments: [{ quantity: 2, customRate: 300 }],
  })
})
