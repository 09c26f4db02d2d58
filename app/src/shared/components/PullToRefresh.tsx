import { ArrowDown, LoaderCircle } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useCurrentUid } from '@/data/auth'
import type { Translate } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import './PullToRefresh.css'

interface PullToRefreshProps {
  t: Translate
  /** Says what is synced, such as "Pull to sync templates". */
  ariaLabel: string
  /** Called when somebody has pulled; without it a sync of all data starts. */
  onRefresh?: () => Promise<void> | void
  children: ReactNode
}

const enough = 72
const farthest = 110

/** Starts a sync when somebody pulls the page down at its top, on touch screens. */
export function PullToRefresh({ t, ariaLabel, onRefresh, children }: PullToRefreshProps) {
  const content = useRef<HTMLDivElement>(null)
  const [distance, setDistance] = useState(0)
  const [isBusy, setIsBusy] = useState(false)
  const uid = useCurrentUid()
  // While everything stays on this device there is nothing to fetch.
  const isOffered = Boolean(onRefresh) || uid !== null

  const refresh = useEffectEvent(async () => {
    setIsBusy(true)
    try {
      if (onRefresh) await onRefresh()
      else eventBus.publish('sync:requested')
    } catch (error) {
      reportWarn({ message: 'The refresh failed', error, source: 'PullToRefresh' })
    } finally {
      setIsBusy(false)
    }
  })

  useEffect(() => {
    const element = content.current
    if (!element || !isOffered) return
    let startY: number | null = null
    let pulled = 0
    const start = (event: TouchEvent) => {
      const touch = event.touches[0]
      startY = window.scrollY <= 0 && event.touches.length === 1 && touch ? touch.clientY : null
    }
    const move = (event: TouchEvent) => {
      const touch = event.touches[0]
      if (startY === null || !touch) return
      pulled = Math.min(farthest, Math.max(0, (touch.clientY - startY) * 0.5))
      // The browser's own pull would reload the page.
      if (pulled > 0 && event.cancelable) event.preventDefault()
      setDistance(pulled)
    }
    const end = () => {
      if (pulled >= enough) void refresh()
      startY = null
      pulled = 0
      setDistance(0)
    }
    element.addEventListener('touchstart', start, { passive: true })
    element.addEventListener('touchmove', move, { passive: false })
    element.addEventListener('touchend', end)
    element.addEventListener('touchcancel', end)
    return () => {
      element.removeEventListener('touchstart', start)
      element.removeEventListener('touchmove', move)
      element.removeEventListener('touchend', end)
      element.removeEventListener('touchcancel', end)
    }
  }, [isOffered])

  return (
    <div ref={content} className="ui-pull">
      {(distance > 0 || isBusy) && (
        <div className="mark" role="status" style={{ height: isBusy ? 44 : distance }}>
          {isBusy ? <LoaderCircle className="ui-turning" /> : <ArrowDown data-enough={distance >= enough} />}
          <span>{isBusy ? t('pullToRefresh.busy', 'Syncing…') : ariaLabel}</span>
        </div>
      )}
      {children}
    </div>
  )
}
