import { expect, it } from 'vitest'
import { createBaselineStorage, openBaselineDatabase } from './baselineStorage'

it('keeps the common version of a record that rests for a year, and no older one', async () => {
  let now = Date.parse('2026-07-01')
  const baselines = createBaselineStorage(openBaselineDatabase('baselines of a year'), () => now)
  const version = (rev: number) => ({
    type: 'projects',
    entityId: 'p',
    rev,
    data: { rev },
    hash: '',
    schemaVersion: 1,
  })
  await baselines.saveBaselines([version(1), version(2)])
  now += 365 * 864e5
  await baselines.pruneStaleBaselines((_type, _id, rev) => rev === 2)
  const found = await baselines.loadBaselines([
    ['projects', 'p', 1],
    ['projects', 'p', 2],
  ])
  expect(found).toMatchObject([undefined, { data: { rev: 2 } }])
})
