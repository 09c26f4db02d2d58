import 'fake-indexeddb/auto'
import { expect, it } from 'vitest'
import { createSharedBaselines, openSharedBaselines } from './sharedBaselines'

it('takes what suppliers ask for agreed on as far as the copy of an earlier version had it', async () => {
  const database = openSharedBaselines('rates')
  const { loadSharedBaseline, saveSharedBaseline } = createSharedBaselines(database)
  const rates = { dayRate: { ida: 450 }, customRate: { lens: 90 }, _gearSetPricePerDay: { lens: 70 } }
  const budget = { hash: 'h', schemaVersion: 254, data: { budget: { crew: 1 }, rates }, lineage: 3 }
  await saveSharedBaseline('p', 'budget', budget)
  expect(await loadSharedBaseline('p', 'budget')).toMatchObject(budget)

  const keepAsBefore = async (part: string, data: object) =>
    (await database.open()).put('baselines', { ...budget, data, savedAt: 1 }, `baseline:${part}:p`)
  const { dayRate, ...lost } = rates
  await keepAsBefore('budget', { budget: { crew: 1 }, rates: lost })
  const left = { lineage: null, data: { budget: { crew: 1 } } }
  expect(await loadSharedBaseline('p', 'budget')).toEqual({ ...budget, ...left, savedAt: 1 })

  const providerAssignments = [{ id: 'crew', customRate: 80 }]
  await keepAsBefore('project', { categories: [{ id: 'c', items: [{ id: 'lens', providerAssignments }] }] })
  await keepAsBefore('budget', budget.data)
  const had = { rates: { dayRate, customRate: { crew: 80 } } }
  expect((await loadSharedBaseline('p', 'budget'))?.data).toEqual({ budget: { crew: 1 }, ...had })

  // An earlier version that knew these left insurance in the project, and what came with the budget out of it.
  const earlier = { ...budget, savedAt: 1, hasSupplierRates: true }
  const put = async (part: string, data: object) =>
    (await database.open()).put('baselines', { ...earlier, data }, `baseline:${part}:p`)
  await put('project', { settings: { insuranceSettings: { owned: { enabled: true, ratePercent: 2 } } } })
  await put('budget', { rates: { ...rates, ratePercent: { owned: 3 }, estimatedValue: { rental: 9000 } } })
  expect((await loadSharedBaseline('p', 'budget'))?.data).toEqual({
    rates: { ...rates, ratePercent: { owned: 2 } },
  })

  // A later one still left there what locations and members' own sets cost.
  Object.assign(earlier, { hasInsurance: true })
  const set = { _gearSetId: 'kit', _gearSetPricePerDay: 60 }
  const items = [
    { id: 'own', ...set },
    { id: 'moved', _gearSetId: 'kit' },
    { id: 'lens', _gearSetId: 'kit', _fromOwnedGear: false },
  ]
  await put('project', {
    categories: [{ id: 'c', items }],
    productionHub: { shootLocations: [{ id: 'slipway', locationFee: '4,321 EUR' }] },
  })
  await put('budget', { rates: { _gearSetPricePerDay: { lens: 70, moved: 50 }, deposit: { slipway: '90' } } })
  expect((await loadSharedBaseline('p', 'budget'))?.data).toEqual({
    rates: { _gearSetPricePerDay: { lens: 70, own: 60 }, locationFee: { slipway: '4,321 EUR' } },
  })

  await keepAsBefore('project', { categories: [{ id: 'c', items: [{ id: 'lens', providerAssignments }] }] })
  await (await database.open()).delete('baselines', 'baseline:budget:p')
  expect((await loadSharedBaseline('p', 'budget'))?.data).toEqual({ rates: { customRate: { crew: 80 } } })
})
