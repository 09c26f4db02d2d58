import { Suspense, useEffect, useState } from 'react'
import { fetchServerLine, type ServerLine as Line } from '@/data/backendClient/fetchServerLine'
import { useTranslation } from '@/i18n'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import './ServerLine.css'

/** There is hardly ever something to tell: the first visit does without its looks. */
const Notice = lazyWithRetry(async () => ({ default: (await import('@/shared/components/Notice')).Notice }), {
  componentName: 'Notice',
})

const minute = 60_000
const pause = 3 * minute
const uses = ['pointerdown', 'pointermove', 'keydown', 'wheel', 'visibilitychange'] as const

/**
 * What whoever runs the server tells everybody for a while. It is asked for anew while somebody uses the page, and kept
 * nowhere. A page that lies open asks for nothing: phones live on a battery.
 */
export function ServerLine() {
  const { locale } = useTranslation()
  const [line, setLine] = useState<Line | null>(null)
  useEffect(() => {
    let askedAt = Number.NEGATIVE_INFINITY
    const ask = () => {
      if (!navigator.onLine || document.hidden || Date.now() - askedAt < pause) return
      askedAt = Date.now()
      fetchServerLine().then(setLine, () => {}) // The server may be down just now, as the line says.
    }
    ask()
    for (const use of uses) document.addEventListener(use, ask, { capture: true, passive: true })
    return () => {
      for (const use of uses) document.removeEventListener(use, ask, { capture: true })
    }
  }, [])
  useEffect(() => {
    if (!line) return
    const rest = Date.parse(line.until) - Date.now()
    const timer = setTimeout(() => setLine(null), Math.min(rest, 24 * 60 * minute))
    return () => clearTimeout(timer)
  }, [line])
  return (
    <div className="server-line" role="status">
      {line && (
        <Suspense>
          <Notice>{locale.startsWith('de') ? line.de : line.en}</Notice>
        </Suspense>
      )}
    </div>
  )
}
