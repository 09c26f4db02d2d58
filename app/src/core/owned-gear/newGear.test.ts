/*
 * Links an item filled from the large device to the small one or to none, and checks which copied
 * values give way.
 */
import { expect, it } from 'vitest'
import type { LibraryItem } from '@/types'
import { gearOfDevice, linkGear } from './newGear'

const device = (id: string, stockValue: number, weight_g: number) =>
  ({ id, name: id, stockValue, weight_g }) as unknown as LibraryItem
const large = device('large', 65_000, 2900)
const small = device('small', 7000, 1190)

it.each([
  ['that of another device', {}, small, { replacement_value: 7000, weight_kg: 1.19 }],
  ['none without a device', {}, undefined, { replacement_value: null, weight_kg: null }],
  ['what its owner has written', { replacement_value: 52_000 }, small, { replacement_value: 52_000 }],
])('gives an item in place of an estimated value %s', (_, written, next, expected) => {
  // 65,000 was copied and gives way to 7000, while 52,000 differs from the copy and stays. 1190 g
  // become 1.19 kg.
  expect(linkGear({ ...gearOfDevice(large), ...written }, next, large)).toMatchObject(expected)
})
