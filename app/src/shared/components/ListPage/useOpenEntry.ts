import { useCallback } from 'react'
import { useLocation, useNavigate } from 'react-router'

/**
 * The open entry stands in the address: below a path such as "/device-library", or for a word such as "contact" as
 * "?focus=contact:ID", as links of other pages name it.
 */
export function useOpenEntry(address: string) {
  const { pathname, search } = useLocation()
  const navigate = useNavigate()
  const isPath = address.startsWith('/')
  const start = isPath ? `${address}/` : `${address}:`
  const named = isPath ? decodeURIComponent(pathname) : (new URLSearchParams(search).get('focus') ?? '')
  const id = named.startsWith(start) ? named.slice(start.length) || undefined : undefined

  const show = useCallback(
    (next: string | null, { atOnce = false } = {}) => {
      // Replacing the address of the last entry lets one press on Back lead from any entry to the list.
      const options = {
        replace: id !== undefined && next !== null,
        preventScrollReset: true,
        flushSync: atOnce,
      }
      if (isPath) return void navigate(next ? start + encodeURIComponent(next) : address, options)
      const query = new URLSearchParams(search)
      if (next) query.set('focus', start + next)
      else query.delete('focus')
      void navigate({ search: String(query) }, options)
    },
    [navigate, address, start, isPath, id, search],
  )
  return { id, show }
}
