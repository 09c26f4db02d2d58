import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { findRoute } from './routes/routeTable'

/** Tells the server which tools are opened, where their people sync. */
export function CountedTools() {
  const { pathname } = useLocation()
  useEffect(() => {
    if (/^\/(pdf-)?tools\/[a-z0-9-]+$/.test(pathname) && findRoute(pathname))
      void import('@/data/analytics/services/countToolUse').then(({ countToolUse }) => countToolUse(pathname))
  }, [pathname])
  return null
}
