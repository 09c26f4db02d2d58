import { expect, it } from 'vitest'
import { holdsTerm, searchField } from '@/shared/utils/searchUtils'
import { searchKinds } from './searchKinds'

it.each([
  ['+49 170 5551234', '01705551234'],
  ['+491705551234', '01705551234'],
  ['+49 (0)170 555 12 34', '01705551234'],
  ['0043 660/123456', '0660123456'],
  ['+352 621 123456', '0621123456'],
  ['+352621123456', '0621123456'],
  ['0170 5551234', '+491705551234'],
])('finds %s by %s, the other way to dial it', (phone, dialled) => {
  const [{ match } = expect.fail()] = searchKinds
  const [found] = match({ id: 'jana', name: 'Jana', phone }, [dialled])
  expect(found?.shown).toBe(phone)
  expect(holdsTerm(searchField(found?.value ?? ''), dialled)).toBe(true)
})
