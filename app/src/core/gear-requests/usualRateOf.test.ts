import { expect, it } from 'vitest'
import { gearSets } from '@/data/records/gearSets'
import { addOwnedGear } from '../owned-gear'
import { addRecord } from '../records'
import { usualRateOf } from './sendGearQuote'

it('proposes for a set that somebody asks for what it costs, not nothing', () => {
  const [camera] = addOwnedGear([{ label: 'Tarn K6', list_price_per_day: 100 }])
  const id = camera?.id ?? ''
  const items = [{ id: 'm', owned_gear_id: id, quantity: 2 }]
  addRecord(gearSets, { id: 'kit', name: 'Doc kit', pricing_mode: 'fixed', set_price_per_day: 150, items })
  expect([id, 'set:kit', 'gone', null].map(usualRateOf)).toEqual([100, 150, 0, 0])
})
