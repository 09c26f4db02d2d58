/*
 * Checks which paths count as public, and how a picker's items are split into groups with and
 * without a query.
 */
import { expect, test } from 'vitest'
import { isPublicRoute } from './isPublicRoute'
import { partitionByFavourites } from './partitionByFavourites'

test('tells public pages by their path', () => {
  for (const path of ['/q/1', '/sign/token', '/rh/x', '/gq/x', '/landing', '/lumbrisa'])
    expect(isPublicRoute(path), path).toBe(true)
  for (const path of ['/q', '/landing/', '/quotes', '/', '', null]) expect(isPublicRoute(path)).toBe(false)
})

test('offers favourites, then what was used last, then the rest', () => {
  const items = ['a', 'b', 'c', 'd'].map((id) => ({ id, name: `Cam ${id}` }))
  // "b" is in both lists and comes out as a favourite alone; "z" belongs to no item and drops out.
  // Favourites follow their names, so "d", "b" becomes "bd".
  const options = { favouriteIds: ['d', 'b'], recentIds: ['c', 'b', 'z'] }
  const ids = (query?: string) =>
    Object.values(partitionByFavourites(items, { ...options, query })).map((list) =>
      list.map(({ id }) => id).join(''),
    )
  expect(ids()).toEqual(['bd', 'c', 'a'])
  expect(ids(' CAM C')).toEqual(['', 'c', ''])
})
