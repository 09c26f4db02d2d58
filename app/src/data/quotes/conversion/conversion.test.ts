/*
 * Checks what a quote hands on: its gear lines become rows of a project's list, and its surcharges
 * become the pay rules of a timesheet. The gear case mixes sets, single items and missing
 * references in one quote, since their order decides which quantity counts.
 */
import { expect, it } from 'vitest'
import type { QuoteLineItem } from '@/data/records/customerQuotes'
import { quoteLinesToProjectGear } from './quoteLinesToProjectGear'
import { surchargeModelToAgreementConfig } from './surchargeModelToAgreementConfig'

const line = (kind: 'ownedGear' | 'gearSet', id: string, baseQuantity: number): QuoteLineItem => ({
  id: `${kind} ${id}`,
  gearRef: { kind, id, baseQuantity, days: 3 },
})
const ownedGear = [{ id: 'camera', label: 'Camera' }, { id: 'lens' }, { id: 'tripod' }]
/**
 * One item has a quantity, one has 0, which counts as 1, and one points to gear that does not
 * exist.
 */
const gearSets = [
  {
    id: 'set',
    name: 'Kit',
    items: [
      { id: 'camera', owned_gear_id: 'camera', quantity: 2 },
      { id: 'lens', owned_gear_id: 'lens', quantity: 0 },
      { id: 'gone', owned_gear_id: 'gone' },
    ],
  },
]

// Three sets bring 2 × 3 = 6 cameras and 1 × 3 = 3 lenses. The later line with 9 cameras is
// ignored, as the camera is already on the list. The line without a `gearRef` gives neither a row
// nor a warning.
it('brings own gear onto the list once, and names what is gone', () => {
  const lineItems = [
    line('gearSet', 'set', 3),
    line('ownedGear', 'camera', 9),
    line('ownedGear', 'tripod', 2),
    line('gearSet', 'other', 1),
    { id: 'text' },
  ]
  const { items, warnings } = quoteLinesToProjectGear({ lineItems }, { ownedGear, gearSets })
  expect(items.map(({ name, quantity, _gearSetId }) => [name, quantity, _gearSetId])).toEqual([
    ['Camera', 6, 'set'],
    ['', 3, 'set'],
    ['', 2, undefined],
  ])
  expect(warnings).toEqual(['ownedGear:gone', 'set:other'])
})

it('pays surcharges as the quote prices them', () => {
  expect(
    surchargeModelToAgreementConfig({ baseHours: 8, surchargeModel: { overtimePercent: 25 } }),
  ).toMatchObject({
    agreementId: '__none__',
    customAgreementConfig: {
      overtimeTiersDaily: [{ afterHours: 8, upToHours: null, surchargePercent: 25 }],
    },
    conditions: { autoSurcharges: true, overtimeSurcharge: true, nightSurcharge: false },
  })
  // An agreement without an id cannot be looked up, so the quote's own percentages apply.
  expect(surchargeModelToAgreementConfig({ surchargeModel: { kind: 'agreement' } }).agreementId).toBe(
    '__none__',
  )
  const { agreementId, conditions } = surchargeModelToAgreementConfig({
    surchargeModel: { kind: 'agreement', agreementId: 'tv-ffs' },
  })
  expect([agreementId, conditions.saturdaySurcharge]).toEqual(['tv-ffs', true])
})
