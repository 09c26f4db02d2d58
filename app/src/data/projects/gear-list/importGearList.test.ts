/*
 * Takes gear lists as CSV or copied text through parsing and grouping into a project, and checks
 * where the rows end up. Rows land in a category, on a card for certain days, or on one card that
 * is picked by its id. Two of the tests write their table with exportGearListCsv first, so a
 * change to the exported wording or dates must still be understood by the import.
 */
import { expect, it } from 'vitest'
import { groupImportedRows, parseGearListCsv, rowToGearItem, supplierTextOf } from '@/data/import'
import type { Project } from '@/types'
import { exportGearListCsv } from './exportGearListCsv'
import {
  knownProviders,
  unknownProviders,
  withGearOnCard,
  withImportedGear,
  withNamedProviders,
} from './importGearList'

// "Kamera" finds the stored "Camera" by its German name, and "strom" becomes "Power" although the
// project has no such category yet. "Tiere" matches nothing and keeps its name, while "Licht"
// keeps its name and gets a department from departmentCalled. Gaffer tape names no category, so
// gearListPlaceOf decides.
it('puts the rows of a table into the categories that are there, by their English or German names', () => {
  const table = groupImportedRows(
    parseGearListCsv(
      'Menge;Bezeichnung;Kategorie\n1;Gaffer tape;\n2;Body;Kamera\n3;Akku;strom\n1;Fox;Tiere\n4;SkyPanel;Licht',
    ).rows,
  )
  const project: Project = {
    id: 'p',
    name: '',
    temporaryGear: [],
    categories: [{ id: 'c', name: 'Camera', items: [{ id: 'i', name: 'Old', quantity: 1 }] }],
  }
  const { categories } = withImportedGear(project, table, {
    makeItem: (item) => ({ id: item.name, ...item }),
  })
  // Rows without a category are added after all others, yet "Consumables" stands before "Tiere":
  // the place comes from insertByCategoryOrder, not from the order of adding.
  expect(categories.map(({ name, department, items }) => [name, department, items.length])).toEqual([
    ['Camera', undefined, 2],
    ['Power', undefined, 1],
    ['Consumables', undefined, 1],
    ['Tiere', undefined, 1],
    ['Licht', 'lighting', 1],
  ])
})

it.each(['en', 'de'])('reads what the %s table of a gear list says of its suppliers', (locale) => {
  const rentalHouses = ['Kranich', 'Halde'].map((name) => ({ id: name, name }))
  const providers = knownProviders({
    project: { crew: [{ id: 'c', name: 'Tom' }] },
    rentalHouses,
    // Gives back the default text, so the providers have the same names in both runs, whatever the
    // locale of the table.
    t: (_, text) => text,
  })
  // Each row has 2 units. A supplier without a count takes these 2, and one with "1x" keeps its 1.
  const rows = [
    'Kranich',
    '1x Kranich, 1x Halde',
    'Tom',
    'Owned',
    'Nordlicht',
    '1x Halde, 1x Nordlicht',
    'Client',
    '1x Kunde, 1x Halde',
  ].map((provider) => ({
    id: provider,
    name: provider,
    quantity: 2,
    price: 1.5,
    provider,
  }))
  const table = exportGearListCsv({ categories: [{ id: 'c', name: 'Camera', items: rows }] }, locale)
  const items = groupImportedRows(parseGearListCsv(table).rows, (row) => {
    const item = rowToGearItem(row)
    // The names are resolved row by row while grouping, because the text of the supplier column
    // belongs to the raw row and not to the item.
    return item && withNamedProviders(item, supplierTextOf(row), providers)
  }).itemsByCategory.get('Camera')
  const suppliers = items?.map(({ providerAssignments }) =>
    providerAssignments
      .map(
        ({ quantity, type, rentalHouseIds, crewMemberId }) =>
          `${quantity} ${rentalHouseIds?.[0] ?? crewMemberId ?? type}`,
      )
      .join(', '),
  )
  // "Nordlicht" is unknown. Alone it leaves the item as it was read, here without suppliers;
  // beside "1x Halde" only its own part is dropped.
  expect(suppliers).toEqual([
    '2 Kranich',
    '1 Kranich, 1 Halde',
    '2 c',
    '2 owned_user',
    '',
    '1 Halde',
    '2 client',
    '1 client, 1 Halde',
  ])
})

// "kranich" is found in spite of its small letter. "Owned" isn't among the known providers here,
// but mapStatusAlias understands the word, so only "Nordlicht" is left.
it('names the providers of a table that nobody knows', () => {
  const known = [{ name: 'Kranich', assignment: { type: 'rental', rentalHouseIds: ['k'] } }]
  expect(unknownProviders('1x kranich, 2x Nordlicht, Owned', known)).toEqual(['Nordlicht'])
  expect(unknownProviders('', known)).toEqual([])
})

// One card has two single days with a gap between them, the other a range across the turn of the
// year; both must survive the way through the text of the category column.
it('brings gear for some days back onto cards with these days', () => {
  const items = [{ id: 'i', name: 'Crane', quantity: 1 }]
  const cards = [
    {
      id: 'a',
      name: 'Grip',
      dateMode: 'specific' as const,
      specificDates: ['2027-01-08', '2027-01-10'],
      items,
    },
    {
      id: 'b',
      name: 'Light',
      dateMode: 'range' as const,
      startDate: '2026-12-30',
      endDate: '2027-01-02',
      items,
    },
  ]
  // Brackets alone don't make a card: "(A)" holds no days, so this has to come back as a category
  // with its full name.
  const categories = [{ id: 'c', name: 'Camera (A)', items }]
  const table = exportGearListCsv({ categories, temporaryGear: cards }, 'de')
  const project = { categories: [], temporaryGear: [] } as never
  const read = withImportedGear(project, groupImportedRows(parseGearListCsv(table).rows), {
    makeItem: (item) => ({ id: 'new', name: item.name, quantity: item.quantity }),
  })
  expect(read.categories.map(({ name }) => name)).toEqual(['Camera (A)'])
  // Ids are generated anew and the items come from makeItem, so only name and days are compared.
  expect(read.temporaryGear).toMatchObject(cards.map(({ id: _id, items: _items, ...card }) => card))
})

// The card's days are written out by nameWithDays and compared along with the text as it stands in
// the table. Both spellings therefore reach the card that is there, and no second one appears.
it('puts gear for one day onto the card of that day, however the day is written', () => {
  const card = {
    id: 'a',
    name: 'Grip',
    dateMode: 'specific' as const,
    specificDates: ['2027-01-08'],
    items: [],
  }
  const table = 'Category;Item Name\nGrip (8.1.2027);Crane\nGrip (08.01.2027);Jib'
  const read = withImportedGear(
    { categories: [], temporaryGear: [card] } as never,
    groupImportedRows(parseGearListCsv(table).rows),
    { makeItem: (item) => ({ id: item.name, ...item }) },
  )
  expect(read.temporaryGear.map(({ items }) => items.map(({ name }) => name))).toEqual([['Crane', 'Jib']])
})

it('puts copied rows without headings onto one card for some days', () => {
  const card = { id: 'crane', name: 'Crane', items: [] }
  // Both cards have the same name; only the id may decide which one gets the rows.
  const project = { categories: [], temporaryGear: [card, { ...card, id: 'other' }] } as never
  // The leading 2 is the quantity, while the 10 in "Weight 10 kg" has to stay in the name.
  const rows = groupImportedRows(parseGearListCsv('2\tWeight 10 kg\n1\tRemote head\tStabilized').rows)
  const { categories, temporaryGear } = withGearOnCard(project, 'crane', rows, (item) => ({
    id: 'new',
    ...item,
  }))
  expect(categories).toEqual([])
  expect(temporaryGear.map(({ items }) => items.map(({ name, quantity }) => `${quantity} ${name}`))).toEqual([
    ['2 Weight 10 kg', '1 Remote head'],
    [],
  ])
})
