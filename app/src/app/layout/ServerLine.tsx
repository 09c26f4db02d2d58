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

/** What whoever runs the server tells everybody for a while. It is asked for anew, and kept nowhere. */
export function ServerLine() {
  const { locale } = useTranslation()
  const [line, setLine] = useState<Line | null>(null)
  useEffect(() => {
    const ask = () => {
      if (!navigator.onLine) return
      fetchServerLine().then(setLine, () => {}) // The server may be down just now, as the line says.
    }
    ask()
    const timer = setInterval(ask, pause)
    return () => clearInterval(timer)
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
