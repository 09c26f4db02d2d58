import { beforeEach, expect, it, vi } from 'vitest'
import { openDepreciation } from '@/data/accounting/ledger/postings/assetPostings'
import { type AfaPostingRow, assetsInBooks, collectAfaPostingRows, summarizeAssets } from '@/data/billing'
import { uniteVersions } from '@/data/changes'
import { createEmptyState } from '@/data/createEmptyState'
import { type Expense, expenses } from '@/data/records/expenses'
import { fixedAssets } from '@/data/records/fixedAssets'
import { ownedGear } from '@/data/records/ownedGear'
import { setConditionAfter, takeBackCondition } from '../owned-gear/returns'
import { addRecord, getLoaded, getRecord, getRecords, loadRecords, takeBack } from '../records'
import { replaceAppState } from '../state'
import { deleteAsset, noteOnGear, planAfa, postAfa, saveAsset, writeAfa } from '.'

const startDevice = async () => {
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
}
beforeEach(startDevice)

const rows: AfaPostingRow[] = [
  { id: 'van', name: 'Van', amount: 5000, euerLine: '29', source: 'manual' },
  { id: 'lens', name: 'Lens', amount: 790, euerLine: '31', source: 'gear' },
]
const categories = [
  { id: 'afa', euerLine: '29' },
  { id: 'gwg', euerLine: '31' },
]
const plan = (wanted: readonly AfaPostingRow[], year = 2025) => {
  const { gone, due, posted } = planAfa(year, wanted, { expenses: getLoaded(expenses), categories })
  return { gone, next: writeAfa(year, due, categories), posted }
}
const amounts = () =>
  getLoaded(expenses)
    .map(({ status, amountEur }) => `${status} ${amountEur}`)
    .sort()

it('posts a year once, follows its assets, and takes that back', () => {
  addRecord(expenses, { id: 'taxi', status: 'final', amountEur: 20 })
  postAfa(plan(rows))
  postAfa(plan(rows, 2024))
  const all = ['final 20', 'final 5000', 'final 5000', 'final 790', 'final 790']
  expect(amounts()).toEqual(all)
  expect(plan(rows)).toMatchObject({ gone: [], next: [] })
  const change = plan([{ ...rows[0], amount: 4000 } as AfaPostingRow])
  postAfa(change)
  expect(amounts()).toEqual(['final 20', 'final 4000', 'final 5000', 'final 790'])
  postAfa({ gone: change.next, next: change.gone })
  expect(amounts()).toEqual(all)
  postAfa({ gone: plan(rows).posted, next: [] })
  expect(amounts()).toEqual(['final 20', 'final 5000', 'final 790'])
})

it('writes the same expenses on two devices, which become one without a question', async () => {
  vi.useFakeTimers({ now: Date.parse('2026-01-02') })
  postAfa(plan(rows))
  const mine = getLoaded(expenses)
  vi.setSystemTime(Date.parse('2026-01-05'))
  await startDevice()
  postAfa(plan(rows))
  vi.useRealTimers()
  const onLoss = vi.fn()
  const united = getLoaded(expenses).map(
    (expense, index) => uniteVersions(expenses, mine[index] ?? {}, expense, false, onLoss) as Expense,
  )
  expect(united.map(({ id, statusEvents }) => [id, statusEvents?.length])).toEqual(
    mine.map(({ id }) => [id, 1]),
  )
  expect(onLoss).not.toHaveBeenCalled()
})

it('keeps a posted year when its gear is deleted for good', () => {
  const lens = { id: 'lens', label: 'Lens', purchase_price: 2000, purchase_date: '2024-01-01' }
  postAfa(plan(rows), [lens, { ...lens, id: 'other' }])
  postAfa(plan(rows), [lens])
  expect(assetsInBooks([], getRecords(fixedAssets))).toMatchObject({
    assets: [{ name: 'Lens' }],
    skipped: [],
  })
  noteOnGear({ ...lens, depreciation_method: 'none' }, {})
  expect(assetsInBooks([], getRecords(fixedAssets)).assets).toEqual([])
})

it('names the one expense with which an asset was bought', () => {
  for (const id of ['first', 'second']) addRecord(expenses, { id, status: 'final', amountEur: 1190 })
  const asset = saveAsset(undefined, { name: 'Desk', acquisitionCost: 1000 }, 'first')
  saveAsset(asset, { name: 'Desk' }, 'second')
  expect(getRecord(expenses, 'first')?.linkedAssetId).toBeNull()
  expect(getRecord(expenses, 'second')?.linkedAssetId).toBe(asset)
  takeBack(deleteAsset(asset))
  expect(getRecord(expenses, 'second')?.linkedAssetId).toBe(asset)
  expect(() => saveAsset(asset, { usefulLifeYears: 0 })).toThrow('from 1 to 50')
})

it('notes a disposal of own gear once, and takes it back', () => {
  const lens = { id: 'lens', label: 'Lens', purchase_price: 2000, purchase_date: '2024-01-01' }
  const disposal = { date: '2025-06-30', reason: 'scrapped' as const }
  noteOnGear(lens, { assetClass: 'other' })
  const changes = noteOnGear(lens, { disposal })
  const read = () => assetsInBooks([lens], getRecords(fixedAssets)).assets
  expect(read()).toMatchObject([{ id: 'lens', assetClass: 'other', item: { disposal } }])
  takeBack(changes)
  expect(read()).toMatchObject([{ assetClass: 'other', item: { disposal: null } }])
})

it('keeps the sum of the books when one of several units is lost, and when it turns up', () => {
  const gear = addRecord(ownedGear, {
    label: 'Camera',
    quantity: 2,
    purchase_price: 9000,
    purchase_date: '2023-01-01',
    purchase_dates: ['2023-01-01', '2023-01-01'],
  })
  noteOnGear(gear, { opening: { asOfYear: 2025, restbuchwert: 7001, accumulatedAfa: 10999 } })
  const books = () => {
    const { rows, totals } = summarizeAssets(
      { ownedGear: getRecords(ownedGear), fixedAssets: getRecords(fixedAssets) },
      2025,
    )
    return { count: rows.length, value: totals.restbuchwert }
  }
  const { value } = books()
  const units = { key: 'a', serials: [], count: 1 }
  setConditionAfter('r', [{ gearId: gear.id, to: 'good', isLost: true, units }])
  expect(books()).toEqual({ count: 2, value: expect.closeTo(value, 1) })
  takeBackCondition('r', [{ gearId: gear.id, condition: 'missing' }])
  expect(books()).toEqual({ count: 1, value })
})

it('leaves a posted year as it is when one of several units is lost later', () => {
  const gear = addRecord(ownedGear, {
    label: 'Camera',
    quantity: 2,
    purchase_price: 9000.01,
    purchase_date: '2023-05-01',
  })
  const rowsOf = (year: number) => collectAfaPostingRows(getRecords(ownedGear), getRecords(fixedAssets), year)
  postAfa(plan(rowsOf(2024), 2024))
  const units = { key: 'a', serials: [], count: 1 }
  setConditionAfter('r', [{ gearId: gear.id, to: 'good', isLost: true, units }])
  expect(plan(rowsOf(2024), 2024)).toMatchObject({ gone: [], next: [] })
  const lists = {
    ownedGear: getRecords(ownedGear),
    fixedAssets: getRecords(fixedAssets),
    expenses: getLoaded(expenses),
  }
  expect(openDepreciation(lists, 2024)).toEqual([])
  // Years to come name each item.
  expect(plan(rowsOf(2025)).next).toHaveLength(2)
})
