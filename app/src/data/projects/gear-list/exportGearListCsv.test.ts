/*
 * One project goes through the CSV export and the provider legend, with the awkward cases in its
 * rows: quotes, a note that starts like a formula, a zero quantity and a missing price. The CSV is
 * compared line by line.
 */
import { expect, it } from 'vitest'
import type { Project } from '@/types'
import { exportGearListCsv } from './exportGearListCsv'
import { buildProviderLegend } from './providerLegend'

const rental = (house: string) => [{ id: house, type: 'rental', rentalHouseIds: [house] }]

const project: Project = {
  id: 'p',
  name: '',
  temporaryGear: [
    {
      id: 't',
      name: 'Grip',
      dateMode: 'specific',
      specificDates: ['2026-05-04', '2026-05-08'],
      items: [{ id: '4', name: 'Crane', quantity: 1 }],
    },
  ],
  categories: [
    {
      id: 'c',
      name: '',
      items: [
        {
          id: '1',
          name: 'Cable, "long"',
          quantity: 3,
          price: 19.99,
          notes: '=1+1',
          providerAssignments: rental('h1'),
        },
        {
          id: '2',
          name: 'Tape',
          quantity: 0,
          unitPrice: 5,
          provider: 'Halde',
          providerAssignments: rental('h1'),
        },
        { id: '3', name: 'Clamp', quantity: 0.5, price: 16.33, providerAssignments: rental('h2') },
      ],
    },
  ],
}

it('writes the gear list as a table that spreadsheets cannot run', () => {
  // Tape keeps its 0, as only an empty or unreadable quantity falls back to 1. Half a clamp makes
  // 0.5 × 16.33 = 8.165, rounded to 8.17.
  expect(exportGearListCsv(project).split('\r\n')).toEqual([
    'Category,Item Name,Quantity,Provider,Unit Price,Total,Notes',
    `Uncategorized,"Cable, ""long""",3,,19.99,59.97,'=1+1`,
    'Uncategorized,Tape,0,Halde,5,0,',
    'Uncategorized,Clamp,0.5,,16.33,8.17,',
    '"Grip (4.5.2026, 8.5.2026)",Crane,1,,,,',
  ])
})

it('lists each provider once, by name and colour', () => {
  const legend = buildProviderLegend({
    project,
    rentalHouses: [{ id: 'h1', name: 'Kranich' }],
    t: (_key, text) => text,
  })
  // Two rows rent from h1 yet share one entry. No house h2 is passed in, so its name is the
  // default text that t returns.
  expect(legend.map(({ key, name }) => `${key} ${name}`)).toEqual(['rental_h1 Kranich', 'rental_h2 Rental'])
  expect(legend[0]?.color).not.toBe(legend[1]?.color)
})
