/*
 * Lets a box on a page be moved, resized and removed by pointer or keys, without storing the
 * result itself. A press notes the grip and the starting point, moves compute a box that is only
 * shown here, and the release reports it once through `onChange`. Keys skip that path and report
 * each stroke at once. Both ways go through `place`, so they obey the same limits, and all boxes
 * are in points of the page, whatever its size on the screen.
 */
import { X } from 'lucide-react'
import { type KeyboardEvent, type PointerEvent, type ReactNode, useRef, useState } from 'react'
import type { Box } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import type { PageShape } from '../shell/LargePage'
import { keepOnPage, resizeBox, resizeFromStart } from './boxes'
import './MovableBox.css'

interface MovableBoxProps {
  label: string
  box: Box
  shape: PageShape
  onChange: (box: Box) => void
  isSelected: boolean
  onSelect: () => void
  onRemove?: () => void
  /** Resizing keeps the ratio of width and height. */
  keepsAspect?: boolean
  /** The upper left corner resizes the box, too. */
  isFrame?: boolean
  className?: string
  /** Drawn in points of the page, at the place where the box is just now. */
  children?: (box: Box) => ReactNode
}

type Grip = 'move' | 'size' | 'start'

/** Something on a page that finger, mouse and arrow keys move, and its corner resizes. One drag is one change. */
export function MovableBox({
  label,
  box,
  shape,
  onChange,
  isSelected,
  onSelect,
  onRemove,
  keepsAspect = false,
  isFrame = false,
  className,
  children,
}: MovableBoxProps) {
  const { t } = useTranslation()
  const element = useRef<HTMLDivElement>(null)
  // Handlers read the drag from here, as a ref is current at once, while the state below only
  // redraws. `box` stays unset until the pointer has moved far enough to count as a drag.
  const drag = useRef<{ grip: Grip; x: number; y: number; box?: Box }>(null)
  const [dragged, setDragged] = useState<Box | null>(null)
  const shown = dragged ?? box

  // Offsets are in points and count from the box as the caller last stored it, not from the last
  // move. A pointer that goes beyond the edge and comes back thus meets the box where it left it.
  const place = (grip: Grip, right: number, down: number) => {
    if (grip === 'size') return resizeBox(box, right, down, shape, keepsAspect)
    if (grip === 'start') return resizeFromStart(box, right, down)
    return keepOnPage({ ...box, x: box.x + right, y: box.y + down }, shape)
  }
  const press = (grip: Grip) => (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return
    // With the pointer captured, moves and the release reach this button even when the finger has
    // left it.
    event.currentTarget.setPointerCapture(event.pointerId)
    drag.current = { grip, x: event.clientX, y: event.clientY }
    onSelect()
  }
  const follow = (event: PointerEvent) => {
    const paper = element.current?.parentElement
    if (!drag.current || !paper) return
    const { grip, x, y, box: before } = drag.current
    const right = event.clientX - x
    const down = event.clientY - y
    // Only the start of a drag needs 3 pixels. Once a box is noted, smaller offsets count too, so
    // it can be brought back to its place.
    if (!before && Math.hypot(right, down) < 3) return // A press isn't a drag.
    // The parent element has to be as wide as the page is shown. With a page of 600 points on 300
    // pixels the scale is 2, and 10 pixels move the box by 20 points.
    const scale = shape.width / paper.clientWidth
    drag.current.box = place(grip, right * scale, down * scale)
    setDragged(drag.current.box)
  }
  const release = () => {
    // After a mere press there is no box, so selecting something doesn't add a change to the
    // history.
    if (drag.current?.box) onChange(drag.current.box)
    cancel()
  }
  const cancel = () => {
    drag.current = null
    setDragged(null)
  }
  const handleKey = (grip: Grip) => (event: KeyboardEvent) => {
    // Steps are in points of the page, so they look larger on an enlarged page.
    const step = event.shiftKey ? 20 : 2
    const steps: Record<string, readonly [number, number]> = {
      ArrowLeft: [-step, 0],
      ArrowRight: [step, 0],
      ArrowUp: [0, -step],
      ArrowDown: [0, step],
    }
    const change = steps[event.key]
    if (change) onChange(place(grip, ...change))
    else if (onRemove && (event.key === 'Delete' || event.key === 'Backspace')) onRemove()
    else return
    // Reached only by keys that were used here: arrows mustn't scroll the window as well, but Tab
    // and the rest keep their usual effect.
    event.preventDefault()
  }
  // Each grip captures its own pointer, so each needs these handlers itself.
  const hands = { onPointerMove: follow, onPointerUp: release, onPointerCancel: cancel }
  const percent = (part: number, whole: number) => `${(part / whole) * 100}%`
  return (
    <div
      ref={element}
      className={classNames('movable-box', isSelected && 'is-selected', className)}
      style={{
        left: percent(shown.x, shape.width),
        top: percent(shown.y, shape.height),
        width: percent(shown.width, shape.width),
        height: percent(shown.height, shape.height),
      }}
    >
      <button
        type="button"
        className="body"
        aria-label={label}
        aria-pressed={isSelected}
        onFocus={onSelect}
        // What fills the page can't be moved on it: there a finger moves the window.
        style={box.width > shape.width * 0.95 ? { touchAction: 'pan-y' } : undefined}
        onPointerDown={press('move')}
        onKeyDown={handleKey('move')}
        {...hands}
      >
        {children && (
          <svg
            viewBox={`${shown.x} ${shown.y} ${shown.width} ${shown.height}`}
            preserveAspectRatio="none"
            aria-hidden="true"
          >
            {children(shown)}
          </svg>
        )}
      </button>
      {isSelected && (
        <button
          type="button"
          className="corner"
          aria-label={t('pdfTools.editor.size', 'Size of {label}', { label })}
          onPointerDown={press('size')}
          onKeyDown={handleKey('size')}
          {...hands}
        />
      )}
      {isFrame && (
        <button
          type="button"
          className="corner is-start"
          aria-label={t('pdfTools.editor.start', 'Upper left corner')}
          onPointerDown={press('start')}
          onKeyDown={handleKey('start')}
          {...hands}
        />
      )}
      {isSelected && onRemove && (
        <button
          type="button"
          className="remove"
          aria-label={t('pdfTools.editor.remove', 'Remove {label}', { label })}
          onClick={onRemove}
        >
          <X />
        </button>
      )}
    </div>
  )
}
