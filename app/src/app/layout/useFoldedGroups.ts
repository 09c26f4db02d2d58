import { useLocation } from 'react-router'
import { useAppState } from '@/core/state'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import type { KnownState } from '@/types'
import { isEntryActive, type NavigationGroup, navigationGroups } from './navigation'

type GroupId = NavigationGroup['id']

let last: { state: KnownState; filled: string } | undefined

/** In which groups something of the person's is. One text, so that an edit renders no frame; read once for each state. */
function filledGroups(state: KnownState): string {
  if (last?.state !== state) {
    const filled = navigationGroups.filter(({ entries }) => entries.some(({ holds }) => holds?.(state)))
    last = { state, filled: filled.map(({ id }) => id).join(' ') }
  }
  return last.filled
}

/** A group is open when something of the person's is in it, until they fold or open it themselves. */
export function useFoldedGroups() {
  const { pathname } = useLocation()
  const [chosen, setChosen] = usePersistedState<{ [Id in GroupId]?: boolean }>('navigation.groups', {})
  const filled = useAppState(filledGroups)
  return navigationGroups.map((group) => {
    const isOpen = chosen[group.id] ?? filled.split(' ').includes(group.id)
    const current = group.entries.filter((entry) => isEntryActive(entry, pathname))
    return {
      ...group,
      isOpen,
      /** The page one is on always shows. */
      shown: isOpen ? group.entries : current,
      isCurrent: current.length > 0,
      toggle: () => setChosen({ ...chosen, [group.id]: !isOpen }),
    }
  })
}
