import { type ReactNode, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import type { RowDrag } from '@/shared/hooks/ui/useRowDrag'
import { classNames } from '@/shared/utils/classNames'
import { followDrag } from '@/shared/utils/followDrag'
import './DropTray.css'

export interface DropTarget {
  id: string
  name: string
  detail?: string | undefined
  /** The target takes nothing now; `detail` says why. */
  isOff?: boolean
}

interface DropTrayProps {
  drag: RowDrag
  /** Text that follows the mouse. */
  label: ReactNode
  title: string
  targets: readonly DropTarget[]
  /** Text of a tray without any target. */
  empty?: string
  onDrop: (id: string) => void
  /** Called once the rows are let go; `isDropped` says whether they went somewhere. */
  onEnd: (isDropped: boolean) => void
}

const besidePointer = (x: number, y: number) => `${x + 14}px ${y + 10}px`

/** Places at the bottom of the screen, while rows of a list follow the mouse. Offer the same by keys elsewhere. */
export function DropTray({ drag, label, title, targets, empty, onDrop, onEnd }: DropTrayProps) {
  const follower = useRef<HTMLDivElement>(null)
  const [overId, setOverId] = useState<string>()

  const targetAt = ({ clientX, clientY }: PointerEvent) => {
    const id = document.elementFromPoint(clientX, clientY)?.closest<HTMLElement>('[data-drop-id]')
      ?.dataset.dropId
    return targets.some((target) => target.id === id && !target.isOff) ? id : undefined
  }
  const handleMove = useEffectEvent((event: PointerEvent) => {
    // The button was let go outside of the window.
    if (!(event.buttons & 1)) return onEnd(false)
    if (follower.current) follower.current.style.translate = besidePointer(event.clientX, event.clientY)
    setOverId(targetAt(event))
  })
  const handleDrop = useEffectEvent((event: PointerEvent) => {
    const id = targetAt(event)
    if (id) onDrop(id)
    onEnd(id !== undefined)
  })
  const cancel = useEffectEvent(() => onEnd(false))
  // The tray has to listen at once: the next event may be the last.
  useLayoutEffect(() => {
    if (!drag.isHeld()) return cancel()
    // The press has begun to mark text.
    getSelection()?.removeAllRanges()
    return followDrag({ onMove: handleMove, onDrop: handleDrop, onCancel: cancel })
  }, [drag])

  return (
    <div className="ui-drop-tray" aria-hidden="true">
      <div className="tray">
        {targets.length > 0 ? (
          <>
            <p className="caps">{title}</p>
            <ul>
              {targets.map(({ id, name, detail, isOff }) => (
                <li
                  key={id}
                  data-drop-id={id}
                  className={classNames(id === overId && 'is-over', isOff && 'is-off')}
                >
                  <b className="clip">{name}</b>
                  {detail && <span className="clip muted">{detail}</span>}
                </li>
              ))}
            </ul>
          </>
        ) : (
          <p>{empty}</p>
        )}
      </div>
      <div
        ref={follower}
        className="ui-dragged ui-tooltip"
        style={{ translate: besidePointer(drag.x, drag.y) }}
        hidden={overId !== undefined}
      >
        {label}
      </div>
    </div>
  )
}
