import { expect, it } from 'vitest'
import type { LibraryItem } from '@/types'
import { createDeviceSearch } from '.'

const device = (name: string, brand: string, category: string, more: Partial<LibraryItem> = {}) => ({
  id: name,
  name,
  brand,
  category,
  ...more,
})
const devices = [
  device('SmallHD Cine 7', 'SmallHD', 'monitors'),
  device('SmallHD Cine 18', 'SmallHD', 'directorMonitors'),
  device('Monitor Arm 11 inch', 'Noga', 'accessories', { subcategory: 'rigging' }),
  device('ARRI ALEXA Mini LF', 'ARRI', 'cameras', { aliases: ['Largo'] }),
  device('ARRI ALEXA 35', 'ARRI', 'cameras'),
  device('Sachtler flowtech 75', 'Sachtler', 'accessories', { type: 'tripod' }),
  device('Turtle Base', 'Generic', 'lightStands'),
]
const search = createDeviceSearch(
  devices,
  (category) => ({ cameras: 'Kameras', lightStands: 'Lampenstative' })[category] ?? '',
)

it.each([
  ['cine 7', ['SmallHD Cine 7']],
  ['monitor', ['Monitor Arm 11 inch', 'SmallHD Cine 7', 'SmallHD Cine 18']],
  ['brand:smallhd 18', ['SmallHD Cine 18']],
  ['category:monitors', ['SmallHD Cine 7', 'SmallHD Cine 18']],
  ['kameras largo', ['ARRI ALEXA Mini LF']],
  ['alexsa 35', ['ARRI ALEXA 35']],
  ['alexamini', ['ARRI ALEXA Mini LF']],
  ['stativ', ['Sachtler flowtech 75', 'Turtle Base']],
  ['qqqq', []],
])('finds for "%s" what was meant, the best first', (query, names) => {
  expect(search.find(query).map(({ name }) => name)).toEqual(names)
})

it('puts preferred devices first', () => {
  expect(search.find('alexa', ({ id }) => Number(id === 'ARRI ALEXA Mini LF'))[0]?.id).toBe(
    'ARRI ALEXA Mini LF',
  )
})
