import 'fake-indexeddb/auto'
import { expect, it } from 'vitest'
import { createSharedBaselines, openSharedBaselines } from './sharedBaselines'

it('forgets what an earlier version agreed on, where that had lost the rates of rental houses', async () => {
  const database = openSharedBaselines('rates')
  const { loadSharedBaseline, saveSharedBaseline } = createSharedBaselines(database)
  const budget = { hash: 'h', schemaVersion: 254, data: { rates: { customRate: { lens: 90 } } }, lineage: 3 }
  await saveSharedBaseline('p', 'budget', budget)
  expect(await loadSharedBaseline('p', 'budget')).toMatchObject(budget)
  await (await database.open()).put('baselines', { ...budget, savedAt: 1 }, 'baseline:budget:p')
  expect(await loadSharedBaseline('p', 'budget')).toBeNull()
})
