/*
 * Lays its children in an aside whose left edge can be dragged or moved with the arrow keys.
 * During a drag the width lives in `pulled` and wins over the stored one; letting go stores it and
 * sets `pulled` back to null. Keys write the stored width directly.
 */
import {
  type CSSProperties,
  type KeyboardEvent,
  type PointerEvent,
  type ReactNode,
  useRef,
  useState,
} from 'react'
import { useTranslation } from '@/i18n'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'

const widths = { least: 220, usual: 316, most: 560 }
/**
 * Keeps a width between 220 and 560, so 600 becomes 560.
 */
const fitting = (width: number) => Math.min(widths.most, Math.max(widths.least, width))

/** The values beside a drawing, as wide as somebody has pulled them; this device remembers it. */
export function SidePanel({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  const [stored, setStored] = usePersistedState('planPanelWidth', widths.usual)
  const [pulled, setPulled] = useState<number | null>(null)
  const start = useRef({ x: 0, width: 0 })
  // The stored width is fitted on reading too, as it may lie outside the present limits.
  const width = pulled ?? fitting(stored)
  // Serves a cancelled pointer as well, so an interrupted drag keeps the width reached.
  const end = () => {
    if (pulled !== null) setStored(pulled)
    setPulled(null)
  }
  return (
    <aside className="beside" style={{ '--panel': `${width}px` } as CSSProperties}>
      {/* biome-ignore lint/a11y/useSemanticElements: a line that moves is no rule between texts */}
      <div
        className="edge"
        role="separator"
        tabIndex={0}
        aria-orientation="vertical"
        aria-label={t('plan.panelWidth', 'Width of the panel')}
        aria-valuemin={widths.least}
        aria-valuemax={widths.most}
        aria-valuenow={width}
        onPointerDown={(event: PointerEvent) => {
          event.currentTarget.setPointerCapture(event.pointerId)
          // Moves are measured from this point, not from the last event. Pulling left widens: from
          // 316 at x 1000 to x 960 gives 316 + 1000 - 960 = 356.
          start.current = { x: event.clientX, width }
          setPulled(width)
        }}
        onPointerMove={(event) =>
          pulled !== null && setPulled(fitting(start.current.width + start.current.x - event.clientX))
        }
        onPointerUp={end}
        onPointerCancel={end}
        onKeyDown={(event: KeyboardEvent) => {
          const step = event.key === 'ArrowLeft' ? 16 : event.key === 'ArrowRight' ? -16 : 0
          if (step) setStored(fitting(width + step))
        }}
      />
      {children}
    </aside>
  )
}
