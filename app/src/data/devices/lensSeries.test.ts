import { expect, it } from 'vitest'
import { lensSeriesOf } from './lensSeries'

it.each([
  ['ARRI', 'ARRI Signature Prime 35mm T1.8', 'Signature Prime'],
  ['Angenieux', 'Angenieux Optimo Ultra 12x 24-290mm S35 T2.8', 'Optimo Ultra 12x S35'],
  ['Cooke', 'Cooke S4/i 12mm T2', 'S4/i'],
  ['Canon', 'Canon CN-E 14mm T3.1', 'CN-E'],
  ['Fujinon', 'Fujinon Premista 80–250 mm T2.9-3.5 PL', 'Premista'],
  ['Canon', 'Canon EF 16-35mm f/2.8L III USM', 'L III USM'],
  ['Kowa', 'kowa Cine Prominar (Anamorphic) 40mm', 'Cine Prominar (Anamorphic)'],
  [undefined, '35mm', ''],
])('names the series of a lens: %s, %s', (brand, name, series) => {
  expect(lensSeriesOf(brand, name)).toBe(series)
})
