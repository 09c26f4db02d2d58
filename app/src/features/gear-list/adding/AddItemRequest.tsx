/*
 * Turns the address parameter action=add-item into an open row for adding. The inner component is
 * mounted only while the parameter is there; it chooses a category, starts adding and removes the
 * parameter, which unmounts it again.
 */
import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { startAdding, useGearList, useGearListView } from '../gearListView'
import { useGearMatches } from '../search/useGearMatches'
import { useGearGroups } from '../useGearGroups'
import { useGroupInView } from '../useGroupInView'

/** Opens the row for adding when the address asks for it, as the shortcut does from any tab. */
export function AddItemRequest() {
  const [parameters] = useSearchParams()
  return parameters.get('action') === 'add-item' ? <OpenRow /> : null
}

function OpenRow() {
  const { view } = useGearList()
  const query = useGearListView((state) => state.query).trim()
  const groups = useGearGroups(useGearMatches(query).matches)
  const inView = useGroupInView()
  const [, setParameters] = useSearchParams()

  useEffect(() => {
    // Returning early leaves the parameter in place, so the effect tries again once a group is in
    // view. With no groups at all it goes on and just clears the request.
    if (groups.length > 0 && !inView) return // The list is still being laid out.
    const rowId = document.activeElement?.closest<HTMLElement>('[data-row-id]')?.dataset.rowId
    // A focused member of a set is found through the itemIds of its set, whose category then
    // counts.
    const ofRow = groups
      .flatMap(({ rows }) => rows)
      .find((line) => line.id === rowId || (line.kind === 'set' && line.itemIds.includes(rowId ?? '')))
    // The focused row goes before the group in view.
    const categoryId = ofRow?.categoryId ?? inView
    const group = groups.find(({ categoryIds }) => categoryIds.some((id) => id === categoryId))
    if (group && categoryId) startAdding(view, categoryId, group.id)
    // Replacing the history entry keeps Back from asking for the row again.
    setParameters(
      (before) => {
        before.delete('action')
        return before
      },
      { replace: true },
    )
  }, [groups, inView, view, setParameters])
  return null
}
