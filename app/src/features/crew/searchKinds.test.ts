import { expect, it } from 'vitest'
import { holdsTerm, searchField } from '@/shared/utils/searchUtils'
import { searchKinds } from './searchKinds'

it.each([
  ['+49 170 5551234', '01705551234'],
  ['0170 5551234', '+491705551234'],
])('finds somebody of a crew with %s by %s', (phone, dialled) => {
  const [{ match } = expect.fail()] = searchKinds
  const project = { id: 'ufer', name: 'Ufer', categories: [], temporaryGear: [] }
  const [found] = match({ project, member: { id: 'jana', name: 'Jana', phone } }, [dialled])
  expect(found?.shown).toBe(phone)
  expect(holdsTerm(searchField(found?.value ?? ''), dialled)).toBe(true)
})
