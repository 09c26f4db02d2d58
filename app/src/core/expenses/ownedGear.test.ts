import { beforeEach, expect, it } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { expenses } from '@/data/records/expenses'
import { fixedAssets } from '@/data/records/fixedAssets'
import { ownedGear } from '@/data/records/ownedGear'
import { addCompany, beginCompanies, getCompanies } from '../companies'
import { readMoneyBooks } from '../ledger/books'
import { eraseOwnedGear } from '../owned-gear'
import { addRecord, getRecord, getRecords, loadRecords, takeBack, updateRecord } from '../records'
import { replaceAppState } from '../state'
import { addToOwnedGear, createExpense, editExpense, linkOwnedGear, unlinkOwnedGear } from '.'

beforeEach(async () => {
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
})

const buy = () =>
  createExpense({
    occurredAt: '2026-03-02',
    description: 'Velden 50',
    amountEur: 1190,
    taxAmountEur: 190,
  })
const read = (id: string) => getRecord(expenses, id) ?? { id }

it('makes own gear of a purchase, and undoes both in one step', () => {
  const { id } = buy()
  const made = addToOwnedGear(read(id))
  expect(getRecord(ownedGear, made.id)).toMatchObject({ label: 'Velden 50', purchase_price: 1000 })
  expect(read(id)).toMatchObject({ linkedOwnedGearId: made.id })
  takeBack(made.changes)
  expect([getRecords(ownedGear), read(id)]).toEqual([
    [],
    expect.not.objectContaining({ linkedOwnedGearId: made.id }),
  ])
})

it.each([
  ['takes its price along when it was no gear after all', undefined, undefined],
  ['leaves a price that the gear had before', 700, 700],
])('%s', (_, before, after) => {
  const { id } = buy()
  const gear = addRecord(ownedGear, { label: 'Lens', quantity: 2, ...(before && { purchase_price: before }) })
  linkOwnedGear(read(id), gear.id)
  expect(getRecord(ownedGear, gear.id)?.purchase_price).toBe(before ?? 500)
  unlinkOwnedGear(read(id))
  expect(getRecord(ownedGear, gear.id)?.purchase_price).toBe(after)
  expect(read(id).linkedOwnedGearId).toBeNull()
})

it('counts as an expense again once its gear is deleted for good, unless the books have noted that', async () => {
  const erased = async (isNoted: boolean) => {
    const { id } = buy()
    const gear = addToOwnedGear(read(id))
    if (isNoted) addRecord(fixedAssets, { source: 'gear', linkedGearItemId: gear.id, gearItem: {} })
    const changes = await eraseOwnedGear([gear.id])
    const link = read(id).linkedOwnedGearId
    takeBack(changes)
    expect(read(id).linkedOwnedGearId).toBe(gear.id)
    return link === gear.id
  }
  expect([await erased(false), await erased(true)]).toEqual([false, true])
})

it('follows its receipt when that is corrected, as long as nobody has typed another price', () => {
  const { id } = createExpense({ occurredAt: '2026-03-02', description: 'Camera', amountOriginal: 10_710 })
  const gear = addToOwnedGear(read(id))
  const price = () => getRecord(ownedGear, gear.id)?.purchase_price
  expect(price()).toBe(10_710)
  editExpense(id, { taxRate: 19, amountNetOriginal: 9000, taxAmountOriginal: 1710 })
  expect(price()).toBe(9000)
  editExpense(id, { amountOriginal: 1190 })
  expect(price()).toBe(1000)
  updateRecord(ownedGear, gear.id, { purchase_price: 800 })
  editExpense(id, { amountOriginal: 2380 })
  expect(price()).toBe(800)
})

it('lets gear lose its value in the books of the company that has bought it', async () => {
  await beginCompanies()
  const { defaultCompanyId: own } = getCompanies()
  const { id: lumen } = addCompany({ name: 'Lumenhaus GmbH', numbering: {} })
  const { id } = buy()
  const gear = addToOwnedGear(read(id))
  const assetsOf = async (company: string) => (await readMoneyBooks(company)).assets?.map((asset) => asset.id)
  expect([await assetsOf(own), await assetsOf(lumen)]).toEqual([[], [gear.id]])
  editExpense(id, { companyId: own })
  expect([await assetsOf(own), await assetsOf(lumen)]).toEqual([[gear.id], []])
})
