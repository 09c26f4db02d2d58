/*
 * Checks which gear rows count as purchases and that the plan of the purchase line adds up their
 * prices, using one project whose rows each differ in supplier, price or status.
 */
import { expect, it } from 'vitest'
import { translate, translatePlural } from '@/i18n'
import type { GearItem, Project } from '@/types'
import { boughtRowsOf, suggestAmounts } from '.'

it('plans with what is bought for the project, and not with what a house supplies', () => {
  const row = (id: string, fields: Partial<GearItem> = {}): GearItem => ({
    id,
    name: id,
    quantity: 1,
    ...fields,
  })
  const house = [{ id: 'a', type: 'rental', rentalHouseIds: ['h'] }]
  const project: Project = {
    id: 'p',
    name: '',
    categories: [
      {
        id: 'c',
        name: 'Expendables',
        items: [
          row('tape', { quantity: 12 }),
          row('gloves'),
          row('lens', { providerAssignments: house }),
          row('skin', { providerAssignments: house }),
          row('foil', { status: 'canceled' }),
        ],
      },
    ],
    temporaryGear: [{ id: 't', name: '', items: [row('rope'), row('own', { _ttSyncKey: 'gear:1' })] }],
    billingSettings: {
      purchases: [
        { id: 'tape', price: 118.8 },
        { id: 'skin', price: 40 },
        { id: 'foil', price: 500 },
        { id: 'rope', price: 9.9 },
      ],
    },
  }
  // Lens has a supplier and own a sync key, both without a price, so they drop out. Skin has a
  // supplier too, but its price keeps it. Foil is canceled, which outweighs its price of 500.
  expect(boughtRowsOf(project).map(({ id }) => id)).toEqual(['tape', 'gloves', 'skin', 'rope'])
  const words = { t: translate, tPlural: translatePlural, format: String }
  const records = {
    rentalTransactions: [],
    ownedGear: [],
    expenses: [],
    costOf: () => 0,
    timesheetProjects: [],
    timeEntries: [],
    customAgreements: [],
    rentalHouses: [],
    gearSets: [],
  }
  // 118.8 + 40 + 9.9 = 168.7: the price of tape covers its whole row, not each of the 12. Gloves
  // have no price, hence 3 prices from four rows.
  expect(suggestAmounts(words, project, [], records).get('purchase')?.plan).toMatchObject({
    total: 168.7,
    from: '3 purchase prices',
  })
})
