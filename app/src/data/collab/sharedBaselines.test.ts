import 'fake-indexeddb/auto'
import { expect, it } from 'vitest'
import { createSharedBaselines, openSharedBaselines } from './sharedBaselines'

it('forgets what suppliers ask where an earlier version had lost it, and nothing else', async () => {
  const database = openSharedBaselines('rates')
  const { loadSharedBaseline, saveSharedBaseline } = createSharedBaselines(database)
  const budget = {
    hash: 'h',
    schemaVersion: 254,
    data: { budget: { crew: 1 }, rates: { dayRate: { ida: 450 }, customRate: { lens: 90 } } },
    lineage: 3,
  }
  await saveSharedBaseline('p', 'budget', budget)
  expect(await loadSharedBaseline('p', 'budget')).toMatchObject(budget)
  await (await database.open()).put('baselines', { ...budget, savedAt: 1 }, 'baseline:budget:p')
  expect(await loadSharedBaseline('p', 'budget')).toMatchObject({ lineage: null })
  expect((await loadSharedBaseline('p', 'budget'))?.data).toEqual({
    budget: { crew: 1 },
    rates: { dayRate: { ida: 450 } },
  })
})
