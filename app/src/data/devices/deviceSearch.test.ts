/*
 * Runs real queries against one short list of devices and compares the names found, in their
 * order. The search is prepared once and serves both the table of queries and the test of
 * preferences, since `find` leaves its texts as they are. Grouping is tested apart, on two devices
 * of its own.
 */
import { expect, it } from 'vitest'
import type { LibraryItem } from '@/types'
import { createDeviceSearch, groupDevices } from '.'

const device = (name: string, brand: string, category: string, more: Partial<LibraryItem> = {}) => ({
  id: name,
  name,
  brand,
  category,
  ...more,
})
/**
 * Many of these are near misses for one another, such as 50mm and 150mm or V-Mount and Gold-Mount,
 * so a new device may turn up in the results of existing queries.
 */
const devices = [
  device('SmallHD Cine 7', 'SmallHD', 'monitors'),
  device('SmallHD Cine 18', 'SmallHD', 'directorMonitors'),
  device('Monitor Arm 11 inch', 'Noga', 'accessories', { subcategory: 'rigging' }),
  device('ARRI ALEXA Mini LF', 'ARRI', 'cameras', { aliases: ['Largo'] }),
  device('ARRI ALEXA 35', 'ARRI', 'cameras'),
  device('Sachtler flowtech 75', 'Sachtler', 'accessories', { type: 'tripod' }),
  device('Turtle Base', 'Generic', 'lightStands'),
  device('Samsung SSD 2TB', 'Samsung', 'media'),
  device('Gaffer Tape Black 50 mm', 'Generic', 'consumables'),
  device('D-Tap to XLR', 'Generic', 'accessories', { subcategory: 'cables_power' }),
  device('BNC Cable 1 m', 'Generic', 'accessories', { subcategory: 'cables_video' }),
  device('Zeiss Supreme 150mm', 'Zeiss', 'lenses', { mountOptions: [{ type: 'PL' }] }),
  device('Zeiss Supreme 50mm', 'Zeiss', 'lenses', { mountOptions: [{ type: 'PL' }] }),
  device('Cooke S4 50mm', 'Cooke', 'lenses', { mountOptions: [{ type: 'LPL' }] }),
  device('Ronin 4D-6K', 'DJI', 'cameras'),
  device('Teradek Ace 500 TX', 'Teradek', 'video'),
  device('DJI Video Transmitter', 'DJI', 'video'),
  device('V-Mount Plate', 'Generic', 'accessories', { subcategory: 'batteryPlates' }),
  device('Titon 150 (V-Mount)', 'Anton/Bauer', 'batteries'),
  device('Titon 150 (Gold-Mount)', 'Anton/Bauer', 'batteries'),
]
const search = createDeviceSearch(
  devices,
  (category) => ({ cameras: 'Kameras', lightStands: 'Lampenstative' })[category] ?? '',
)

// For "monitor" the category itself is worth 60, director monitors 55 and the word in the arm's
// name 50. For "transmitter" both devices get 55 through their category before their names are
// read, so the shorter name leads. "50 mm zeiss" leaves out the 150mm lens because a figure does
// not match in the middle of a longer one.
it.each([
  ['cine 7', ['SmallHD Cine 7']],
  ['transmitter', ['Teradek Ace 500 TX', 'DJI Video Transmitter']],
  ['Sender', ['Teradek Ace 500 TX', 'DJI Video Transmitter']],
  ['monitor', ['SmallHD Cine 7', 'SmallHD Cine 18', 'Monitor Arm 11 inch']],
  ['brand:smallhd 18', ['SmallHD Cine 18']],
  ['category:monitors', ['SmallHD Cine 7', 'SmallHD Cine 18']],
  ['kameras largo', ['ARRI ALEXA Mini LF']],
  ['alexsa 35', ['ARRI ALEXA 35']],
  ['alexamini', ['ARRI ALEXA Mini LF']],
  ['stativ', ['Sachtler flowtech 75', 'Turtle Base']],
  ['tape', ['Gaffer Tape Black 50 mm']],
  ['gaffa', ['Gaffer Tape Black 50 mm']],
  ['dtap', ['D-Tap to XLR']],
  ['d-tap', ['D-Tap to XLR']],
  ['bnc-kabel', ['BNC Cable 1 m']],
  ['lpl 50', ['Cooke S4 50mm']],
  ['50 mm zeiss', ['Zeiss Supreme 50mm']],
  ['v mount akku', ['Titon 150 (V-Mount)', 'V-Mount Plate']],
  ['vmount 150', ['Titon 150 (V-Mount)']],
  ['gummihuhn', ['Ronin 4D-6K']],
  ['aaml', ['ARRI ALEXA Mini LF']],
  ['sandsack', []],
])('finds for "%s" what was meant, the best first', (query, names) => {
  expect(search.find(query).map(({ name }) => name)).toEqual(names)
})

it('puts preferred devices first', () => {
  // Both cameras have "alexa" as a whole word, and the shorter "ARRI ALEXA 35" would lead; a
  // preference of 1 adds 1000 points, far more than any match is worth.
  expect(search.find('alexa', ({ id }) => Number(id === 'ARRI ALEXA Mini LF'))[0]?.id).toBe(
    'ARRI ALEXA Mini LF',
  )
})

it('shows the category of the best match first', () => {
  const found = [device('Tape', '', 'consumables'), device('Cine Tape', '', 'fiz')]
  const slugsOf = (isRanked: boolean) =>
    groupDevices(found, { isRanked }).map(({ category }) => category.slug)
  // Two different categories never equal their own reverse, so this fails if `isRanked` has no
  // effect.
  expect(slugsOf(true)).toEqual(slugsOf(false).toReversed())
})
