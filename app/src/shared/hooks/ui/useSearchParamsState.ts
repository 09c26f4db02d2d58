import { useCallback } from 'react'
import { useLocation, useNavigate } from 'react-router'

// Two values set by one click would otherwise start from the same address, and the second undo the first.
let pending: { from: string; search: string } | null = null

/** Holds a value in the query of the address; the empty text removes it. */
export function useSearchParamsState(
  key: string,
  defaultValue = '',
  { replace = true }: { replace?: boolean } = {},
): [string, (value: string | null | undefined) => void] {
  const location = useLocation()
  const navigate = useNavigate()
  const value = new URLSearchParams(location.search).get(key) || defaultValue

  const setValue = useCallback(
    (next: string | null | undefined) => {
      const query = new URLSearchParams(pending?.from === location.search ? pending.search : location.search)
      if (next) query.set(key, next)
      else query.delete(key)
      const search = query.size ? `?${query}` : ''
      pending = { from: location.search, search }
      setTimeout(() => {
        pending = null
      })
      void navigate(
        { search, hash: location.hash },
        { replace, state: location.state, preventScrollReset: true },
      )
    },
    [key, replace, navigate, location],
  )
  return [value, setValue]
}
