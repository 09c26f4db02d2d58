/*
 * Takes the focus entry out of the address and, once a project is there, brings the user to what
 * it names. The effect parses the query and passes kind and id to an effect event, which jumps to
 * a category or highlights a row, scrolls to it and lets the highlight fade. Only a new project id
 * or a new query starts this again; the event itself reads the latest categories and setters.
 */
import { useEffect, useEffectEvent } from 'react'
import type { Project } from '@/types'

/**
 * "crew:nuri" gives the kind crew and the id nuri. An unknown kind, an empty id or one beyond 64
 * characters matches nothing, and the effect then does nothing.
 */
const wantedForm = /^(item|crew|category):([\w-]{1,64})$/
const scrollAfter = 100
const highlightTime = 3000

interface FocusDeepLink {
  activeProject: Project | undefined
  /** The query of the address, such as "?focus=crew:nuri". */
  locationSearch: string
  setCategoryJumpId?: (id: string) => void
  setHighlightedCrewId?: (id: string | null) => void
  setHighlightedItemId?: (id: string | null) => void
}

/** Leads to the item, the person or the category that a link of another screen names. */
export function useFocusDeepLink({
  activeProject,
  locationSearch,
  setCategoryJumpId,
  setHighlightedCrewId,
  setHighlightedItemId,
}: FocusDeepLink): void {
  const projectId = activeProject?.id
  const follow = useEffectEvent((kind: string, id: string): (() => void) | undefined => {
    const categories = activeProject?.categories ?? []
    if (kind === 'category') {
      if (categories.some((category) => category.id === id)) setCategoryJumpId?.(id)
      return undefined
    }
    const highlight = kind === 'item' ? setHighlightedItemId : setHighlightedCrewId
    if (!highlight) return undefined // the link leads to another tab
    highlight(id)
    const holder =
      kind === 'item' ? categories.findLast(({ items }) => items.some((item) => item.id === id)) : undefined
    if (holder) setCategoryJumpId?.(holder.id)
    const scrolling = setTimeout(() => {
      const row = document.getElementById(`${kind}-row-${id}`)
      row?.scrollIntoView({ behavior: 'smooth', block: 'center' })
    }, scrollAfter)
    const fading = setTimeout(() => highlight(null), highlightTime)
    // The effect hands this on as its clean-up, so timers of an earlier link cannot scroll the
    // page or end the highlight of the next one.
    return () => {
      clearTimeout(scrolling)
      clearTimeout(fading)
    }
  })

  useEffect(() => {
    const [, kind, id] = wantedForm.exec(new URLSearchParams(locationSearch).get('focus') ?? '') ?? []
    return projectId && kind && id ? follow(kind, id) : undefined
  }, [projectId, locationSearch])
}
