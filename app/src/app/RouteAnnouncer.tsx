import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { usePageTitle } from './layout/usePageTitle'

/** Tells people who listen to the page that another one has opened. */
export function RouteAnnouncer() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const page = usePageTitle()
  const region = useRef<HTMLDivElement>(null)
  const announced = useRef(pathname)

  useEffect(() => {
    const element = region.current
    if (!element || announced.current === pathname) return
    // Screen readers only read what has changed: an emptied element lets them read the same name again.
    element.textContent = ''
    const frame = requestAnimationFrame(() => {
      announced.current = pathname
      element.textContent = t('navigation.navigatedTo', 'Navigated to {page}', { page })
    })
    return () => cancelAnimationFrame(frame)
  }, [pathname, page, t])

  return (
    <div
      ref={region}
      id="route-announcer"
      className="sr-only"
      role="status"
      aria-live="assertive"
      aria-atomic="true"
    />
  )
}
