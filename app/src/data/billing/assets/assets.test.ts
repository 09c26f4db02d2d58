/*
 * Checks the way from gear and fixed assets to register, disposals, postings and CSV against
 * figures worked out by hand. Most tests share one small set of books, in which each asset stands
 * for a case: sold midway, taken over with an opening value, written off at once, or bought in
 * several units. A change to one of these assets therefore shifts the expected sums of several
 * tests.
 */
import { expect, it } from 'vitest'
import type { AssetDisposal, FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { createFixedAsset } from '../afa/fixedAsset'
import { buildAfaExpenses, collectAfaPostingRows } from './afaPostings'
import { buildAssetRegister } from './assetRegister'
import { summarizeAssets } from './assetReport'
import { findGearWithoutAnswer, findGoneGear } from './assetsInBooks'
import { disposalEuerContributions, disposalsForYear } from './disposals'
import { assetRegisterToCsv } from './registerCsv'

const disposalsIn2024 = (ownedGear: OwnedGearItem[], assets: FixedAsset[]) =>
  disposalsForYear(buildAssetRegister(ownedGear, assets, 2024).rows, 2024)
const bought = (name: string, acquisitionCost: number, acquisitionDate: string, usefulLifeYears: number) => ({
  id: name,
  source: 'manual' as const,
  name,
  acquisitionCost,
  acquisitionDate,
  usefulLifeYears,
})
/**
 * Falls in the fourth year of the van: 2023 still takes January to May, five months of 416.67,
 * which is 2083.33.
 */
const sold: AssetDisposal = { date: '2023-05-15', reason: 'sold', proceedsNet: 15_000, vatRate: 19 }
/**
 * The opening of the lenses is their value at the start of 2020: half a year and two full years
 * had taken 500 + 1000 + 1000 = 2500 of 8000.
 */
const fixedAssets: FixedAsset[] = [
  { ...bought('Van', 30_000, '2020-04-20', 6), assetClass: 'vehicle', disposal: sold },
  { ...bought('Laptop', 1000, '2020-01-31', 3), assetClass: 'computer' },
  {
    ...bought('Lenses', 8000, '2017-07-01', 8),
    opening: { asOfYear: 2020, restbuchwert: 5500, accumulatedAfa: 2500 },
  },
  { ...bought('Tripod', 799.99, '2022-11-30', 5) },
  { ...bought('Shelves', 1300, '2023-12-01', 13), assetClass: 'furniture' },
]
const monitors: OwnedGearItem = {
  id: 'monitors',
  label: 'Monitors',
  quantity: 3,
  purchase_price: 900,
  depreciation_years: 3,
  purchase_dates: ['2021-01-05', '', '2022-07-01'],
}
/**
 * Two units lose 300 a year each from 2021, the third 150 in 2022 and 300 after that. The same two
 * arrays serve each year, so assetsInBooks can answer from what it has remembered.
 */
const books = {
  ownedGear: [{ ...monitors, purchase_dates: ['2021-01-05', '2021-01-05', '2022-07-01'] }],
  fixedAssets,
}

it.each([
  [2020, 5083.33, 31_416.67],
  [2021, 6933.33, 26_283.34],
  [2022, 7883.33, 20_100],
  [2023, 3991.66, 3241.67],
  [2024, 1400, 1841.67],
  [2025, 750, 1091.67],
  [2026, 100, 991.67],
  [2029, 100, 691.67],
])('agrees with a pencil in %d', (year, afa, bookValue) => {
  // For 2020 the van gives nine months (3750), the laptop 333.33 and the lenses 1000, together
  // 5083.33.
  const { totals } = summarizeAssets(books, year)
  expect([totals.currentYearAfa, totals.restbuchwert]).toEqual([afa, bookValue])
  // Postings take another path than the register and have to reach the same sum; these amounts are
  // added without rounding, hence the tolerance.
  const rows = collectAfaPostingRows(books.ownedGear, fixedAssets, year)
  expect(rows.reduce((sum, { amount }) => sum + amount, 0)).toBeCloseTo(afa, 5)
})

it('holds what was there in a year: neither what came later nor what had been sold', () => {
  const namesIn = (year: number) => summarizeAssets(books, year).rows.map(({ name }) => name)
  expect(namesIn(2020)).toEqual(['Van', 'Laptop', 'Lenses'])
  // Gear comes before manual assets. The laptop has no value left by now but stays, while the van
  // went in 2023.
  expect(namesIn(2024)).toEqual(['Monitors', 'Laptop', 'Lenses', 'Tripod', 'Shelves'])
  expect(summarizeAssets(books, 2021).totals.byClass.equipment?.acquisitionCost).toBe(1800)
})

it('takes over the value of the units that were there, and adds those that came later', () => {
  const opening = { asOfYear: 2022, restbuchwert: 1200, accumulatedAfa: 600 }
  const note: FixedAsset = { id: 'n', source: 'gear', linkedGearItemId: 'monitors', opening }
  const of = (year: number) =>
    summarizeAssets({ ownedGear: books.ownedGear, fixedAssets: [note] }, year).rows[0]
  // The opening covers the two units of 2021. The third adds 900 of cost and 150 of depreciation:
  // 1200 + 900 - 750 = 1350.
  expect(of(2022)).toMatchObject({ currentYearAfa: 750, accumulatedAfa: 1350, restbuchwert: 1350 })
  expect(of(2025)).toMatchObject({ currentYearAfa: 150, accumulatedAfa: 2700, restbuchwert: 0 })
})

it.each([
  ['sold', 200, { 'BMF-15': 1200, 'BMF-13': 0, 'BMF-31': -1000 }],
  ['scrapped', -1000, { 'BMF-15': 0, 'BMF-13': 0, 'BMF-31': -1000 }],
  ['withdrawn_private', 0, { 'BMF-15': 0, 'BMF-13': 1000, 'BMF-31': -1000 }],
] as const)('books an asset that was %s', (reason, gainLoss, codes) => {
  const disposal = { date: '2024-05-31', reason, proceedsNet: 1200, vatRate: 19 }
  const desk = { ...bought('Desk', 2000, '2022-01-01', 4), opening: null, disposal }
  // Four years from January 2022: 500, 500, then 5 months of 41.67.
  const [row] = disposalsIn2024([], [{ ...desk, acquisitionCost: 2526.32 }])
  // A cost of 2526.32 loses 631.58 in each of two years and 263.16 in five months, which leaves
  // 1000.
  expect(row?.restbuchwert).toBeCloseTo(1000, 0)
  // Pins the value to a round figure, so that the codes can be compared exactly.
  const exact = row && [{ ...row, restbuchwert: 1000, gainLoss }]
  expect(disposalEuerContributions(exact ?? [], 2024).codes).toEqual(codes)
})

// The first year counts from the month of purchase and the last one takes what remains: 800 over
// five years from December gives 13.33, four times 160, then 146.67. The closing 0 shows that
// nothing follows.
it.each([
  ['799.99 at once', 799.99, 5, '2024-06-01', [799.99, 0]],
  ['800 over its life', 800, 5, '2024-12-31', [13.33, 160, 160, 160, 160, 146.67, 0]],
  ['a last year with the rest', 1000, 3, '2024-01-31', [333.33, 333.33, 333.34, 0]],
  ['from October', 3000, 5, '2024-10-01', [150, 600, 600, 600, 600, 450, 0]],
] as const)('writes off %s', (_, base, life, date, amounts) => {
  const asset = { ...bought('Dolly', base, date, life), opening: null }
  const takenIn = (year: number) =>
    summarizeAssets({ ownedGear: [], fixedAssets: [asset] }, year).totals.currentYearAfa
  expect(amounts.map((_amount, index) => takenIn(2024 + index))).toEqual(amounts)
})

it('keeps own gear in the books that was sold and then deleted, even for good', () => {
  const camera: OwnedGearItem = {
    id: 'camera',
    label: 'Camera',
    purchase_price: 6000,
    purchase_date: '2022-01-01',
    deleted_at: '2024-07-01T10:00:00Z',
  }
  // Carries its own copy of the gear data, from which the item can be rebuilt once the gear record
  // itself is gone.
  const note: FixedAsset = {
    id: 'n',
    source: 'gear',
    linkedGearItemId: 'camera',
    disposal: { ...sold, date: '2024-06-30', proceedsNet: 3000 },
    gearItem: { label: 'Camera', purchase_price: 6000, purchase_date: '2022-01-01' },
  }
  // Thirty months at 100 leave 3000 of 6000, just what the sale brought, so there is neither gain
  // nor loss.
  const row = { name: 'Camera', restbuchwert: 3000, gainLoss: 0 }
  expect(disposalsIn2024([camera], [note])).toMatchObject([row])
  expect(disposalsIn2024([], [note])).toMatchObject([row])
  // Without a note somebody has to say where its value went; what had none left is simply gone.
  expect(findGearWithoutAnswer([camera], [])).toEqual([camera])
  expect(findGearWithoutAnswer([camera], [note])).toEqual([])
  // Bought in 2015, it had no value left when it was deleted in 2024. It counts as scrapped in
  // that year, so nobody is asked and 2025 no longer lists it.
  const old = { ...camera, purchase_date: '2015-01-01' }
  expect(findGearWithoutAnswer([old], [])).toEqual([])
  expect(summarizeAssets({ ownedGear: [old], fixedAssets: [] }, 2025).rows).toEqual([])
})

it('names gear that is lost or deleted until the books know where it went', () => {
  const camera = { id: 'camera', purchase_price: 5000, purchase_date: '2024-01-01' }
  const gear = [
    camera,
    { ...camera, id: 'lost', status: 'lost' },
    { ...camera, id: 'old', deleted_at: '2025-02-01' },
  ]
  const scrapped = { date: '2025-03-01', reason: 'scrapped' as const }
  const noted: FixedAsset = { id: 'note', source: 'gear', linkedGearItemId: 'lost', disposal: scrapped }
  // A recorded disposal settles the lost item; the deleted one still had value in 2025 and has no
  // note, so it stays in the answer.
  expect([[], [noted]].map((assets) => [...findGoneGear(gear, assets)])).toEqual([
    [
      ['lost', 'lost'],
      ['old', 'deleted'],
    ],
    [['old', 'deleted']],
  ])
})

it('posts what has a category, and names the account that another one lacks', () => {
  const context = { categories: [{ id: 'afa', euerLine: '29' }], currentUid: 'me', taxYear: 2022 }
  const rows = collectAfaPostingRows(books.ownedGear, fixedAssets, 2022)
  const { expenses, missing } = buildAfaExpenses(rows, context)
  expect(missing).toEqual([{ euerLine: '31', code: '0670' }])
  expect(expenses.map(({ amountEur }) => amountEur)).toEqual([750, 5000, 333.34, 1000])
  expect(expenses[0]).toMatchObject({ linkedGearItemId: 'monitors', description: 'AfA 2022: Monitors' })
  // A second run has to give the same ids, or posting a year again would add expenses instead of
  // replacing them.
  expect(buildAfaExpenses(rows, context).expenses.map(({ id }) => id)).toEqual(expenses.map(({ id }) => id))
})

it('writes the register as a table for the tax adviser', () => {
  const lines = assetRegisterToCsv(summarizeAssets({ ownedGear: [], fixedAssets }, 2023)).split('\r\n')
  expect(lines[0]).toBe('Anlageverzeichnis 2023')
  // The book value reads 0,00 because the van left during the year, although 14166,67 of its
  // 30000,00 was not yet written off.
  expect(lines[2]).toBe('Van;2020-04-20;30000,00;6;linear;2083,33;15833,33;0,00;ausgeschieden')
  // The last line holds the sums, so the only disposal stands just above it.
  expect(lines.at(-2)).toBe('Van;2023-05-15;Verkauf;15000,00;14166,67;833,33;19')
})

it.each([
  [{ opening: { asOfYear: 1900, restbuchwert: 1, accumulatedAfa: 0 } }, 'integer year 1990–2100'],
  [{ disposal: { date: '2024-02-30', reason: 'scrapped' } }, 'ISO date'],
  [{ disposal: { date: '2024-02-01', reason: 'sold' } }, 'required when reason is "sold"'],
  [{ disposal: { date: '2024-02-01', reason: 'sold', proceedsNet: 1, vatRate: 16 } }, 'one of 19, 7, 20'],
  [{ usefulLifeYears: 51 }, 'from 1 to 50'],
] as [Partial<FixedAsset>, string][])('refuses %j', (input, reason) => {
  expect(() => createFixedAsset(input, { currentUid: 'me' })).toThrow(reason)
  expect(
    createFixedAsset({ disposal: { date: '2024-02-01', reason: 'scrapped' } }, { currentUid: 'me' }).uid,
  ).toBe('me')
})
