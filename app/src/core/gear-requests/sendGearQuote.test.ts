import { expect, it } from 'vitest'
import { gearSets } from '@/data/records/gearSets'
import { addOwnedGear } from '../owned-gear'
import { addRecord } from '../records'
import { createSubrental } from '../rental'
import { setPreferences } from '../state'
import { currencyOfQuote, firstRateOf } from './sendGearQuote'

it('proposes for a set that somebody asks for what it costs, not nothing', () => {
  const [camera] = addOwnedGear([{ label: 'Tarn K6', list_price_per_day: 100 }])
  const id = camera?.id ?? ''
  const items = [{ id: 'm', owned_gear_id: id, quantity: 2 }]
  addRecord(gearSets, { id: 'kit', name: 'Doc kit', pricing_mode: 'fixed', set_price_per_day: 150, items })
  const asked = { source: 'public', status: 'requested' } as const
  const rates = [id, 'set:kit', 'gone', null].map((gearId) => firstRateOf(asked, { rate: 0, gearId }))
  expect(rates).toEqual([100, 150, null, null])
  // A new quote begins with the last one, also where something went along for nothing.
  expect(firstRateOf({ ...asked, status: 'quoted' }, { rate: 0, gearId: id })).toBe(0)
})

it('quotes and rents out in the money in which gear has its prices', () => {
  setPreferences({ currency: 'CHF' })
  expect(currencyOfQuote({ status: 'requested', currency: 'EUR' })).toBe('CHF')
  expect(currencyOfQuote({ status: 'renegotiating', currency: 'EUR' })).toBe('EUR')
  expect(createSubrental({}).currency).toBe('CHF')
})
