/*
 * Reads the favourite ids from a state and toggles one through an updater, which builds on the
 * state it is handed, not on the one last rendered.
 */
import { isRecord } from '@/shared/utils/plain'
import { withToggled } from '@/shared/utils/withToggled'

interface Favorites {
  items?: unknown
  favoriteIds?: readonly string[]
}

/** Unused so far: the favourites of a list whose state holds `items` and `favoriteIds`. */
export function useToggleFavorite<State extends Favorites>(
  state: State | null | undefined,
  setState: (update: (state: State) => State) => void,
) {
  const favoriteIds = state?.favoriteIds ?? []
  return {
    favoriteIds,
    isFavorite: (id: string) => favoriteIds.includes(id),
    toggleFavorite: (id: string) =>
      setState((before) => {
        // Where there is no state yet, the first toggle begins one with empty lists.
        const base = isRecord(before) ? before : ({ items: [], favoriteIds: [] } as unknown as State)
        const ids = base.favoriteIds ?? []
        return {
          ...base,
          favoriteIds: withToggled(ids, id),
        }
      }),
  }
}
