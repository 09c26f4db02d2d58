import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { rememberPlace } from '@/shared/services/lastPlace'
import { findRoute } from './routes/routeTable'

const announceAfter = 100

/** Parameters that switch a tab, open a dialog over the page, or follow what a tool is set to. */
const withinPage = ['tab', 'action', 'template', 'setup', 'lang']

/** Whether two queries say the same about everything but those. */
function showSamePage(before: string, after: string): boolean {
  const rest = (query: string) => {
    const parameters = new URLSearchParams(query)
    for (const name of withinPage) parameters.delete(name)
    parameters.sort()
    return parameters.toString()
  }
  return rest(before) === rest(after)
}

/** What an optional part of the address names is shown within the page, such as a device beside the list. */
const pageOf = (pathname: string): string => {
  const path = findRoute(pathname)?.path
  return path?.endsWith('?') ? path : pathname
}

/** A new page begins at its top, and its title is read out. Another tab of the same page keeps its place. */
export function ScrollToTop() {
  const { pathname, search, hash } = useLocation()
  const previous = useRef<{ pathname: string; search: string }>(null)
  const [title, setTitle] = useState('')

  // The remembered place includes the section of a page, such as "/settings#backup".
  useEffect(() => rememberPlace(pathname + search + hash), [pathname, search, hash])

  useEffect(() => {
    const before = previous.current
    previous.current = { pathname, search }
    if (new URLSearchParams(search).has('focus')) return
    if (!before && window.scrollY > 0) return // Somebody already reads what the build rendered.
    if (before && pageOf(before.pathname) === pageOf(pathname) && showSamePage(before.search, search)) return
    window.scrollTo(0, 0)
    const timer = setTimeout(() => setTitle(document.title || 'Page loaded'), announceAfter)
    return () => clearTimeout(timer)
  }, [pathname, search])

  return (
    <div className="sr-only" role="status" aria-live="polite" aria-atomic="true">
      {title}
    </div>
  )
}
