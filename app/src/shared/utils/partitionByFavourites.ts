/*
 * Filters items by a query and splits what is left into three lists. An id that is both favourite
 * and recent counts as a favourite, so no item stands in two lists.
 */
import { compareNames } from './compareNames'

interface Choice {
  id: string
  name: string
}

interface PartitionOptions {
  favouriteIds?: readonly string[]
  recentIds?: readonly string[]
  query?: string
}

/** Orders what a picker offers: favourites by name, then what was used last, then the rest. */
export function partitionByFavourites<T extends Choice>(
  items: readonly T[] | null | undefined,
  { favouriteIds = [], recentIds = [], query = '' }: PartitionOptions = {},
): { favourites: T[]; recents: T[]; others: T[] } {
  const wanted = query.trim().toLowerCase()
  const kept = (items ?? []).filter(({ name }) => (name ?? '').toLowerCase().includes(wanted))
  const favouriteSet = new Set(favouriteIds)
  // A set keeps the order of `recentIds` and drops repeats, which gives the recents their order.
  const recentSet = new Set(recentIds)
  // Holds only items that match the query: a recent id without one yields an empty list, which
  // `flatMap` drops.
  const byId = new Map(kept.map((item) => [item.id, item]))
  return {
    favourites: kept
      .filter(({ id }) => favouriteSet.has(id))
      .sort((a, b) => compareNames(a.name ?? '', b.name ?? '')),
    recents: [...recentSet].flatMap((id) => (favouriteSet.has(id) ? [] : (byId.get(id) ?? []))),
    others: kept.filter(({ id }) => !favouriteSet.has(id) && !recentSet.has(id)),
  }
}
