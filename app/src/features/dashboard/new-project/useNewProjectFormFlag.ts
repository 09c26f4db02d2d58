import { useCallback } from 'react'
import type { Location, NavigateOptions, To } from 'react-router'

/** The `navigate` of a page, or that of the router itself. */
export type Navigate = (to: To, options?: NavigateOptions) => void | Promise<void>

/** Whether this query of an address asks for the form. */
export const isNewProjectAsked = (search: string): boolean =>
  new URLSearchParams(search).get('action') === 'new'

/** The new-project form is open while the address says "action=new": Back closes it, a reload opens it again. */
export function useNewProjectFormFlag(isUnavailable: boolean, location: Location, navigate: Navigate) {
  const isFlagged = isNewProjectAsked(location.search)

  const setShowNewProjectForm = useCallback(
    async (show: boolean) => {
      if (show === isFlagged) return
      const query = new URLSearchParams(location.search)
      if (show) query.set('action', 'new')
      else {
        for (const name of ['action', 'template']) query.delete(name)
      }
      await navigate(
        { search: query.size ? `?${query}` : '', hash: location.hash },
        { replace: true, state: location.state, preventScrollReset: true },
      )
    },
    [isFlagged, location, navigate],
  )
  return { showNewProjectForm: !isUnavailable && isFlagged, setShowNewProjectForm }
}
