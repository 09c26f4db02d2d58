import type { KeyboardEvent, PointerEvent } from 'react'
import { useRef } from 'react'

interface HandleProps {
  name: string
  /** The distance in metres. */
  value: number
  text: string
  x: number
  y: number
  min: number
  max: number
  /** What one press of an arrow key moves. */
  step: number
  className?: string
  /** Gets the place under the pointer, in pixels from where the handle was taken. */
  onDrag: (moved: number) => void
  onChange: (value: number) => void
  onHold: (isHeld: boolean) => void
}

/** A point of the scene that is dragged along the floor, or moved with the arrow keys. */
export function Handle({
  name,
  value,
  text,
  x,
  y,
  min,
  max,
  step,
  className,
  onDrag,
  onChange,
  onHold,
}: HandleProps) {
  const start = useRef<number | null>(null)
  const take = (event: PointerEvent) => {
    if (event.button !== 0) return
    event.currentTarget.setPointerCapture(event.pointerId)
    start.current = event.clientX
    onHold(true)
  }
  const release = () => {
    start.current = null
    onHold(false)
  }
  const handleKey = (event: KeyboardEvent) => {
    const direction = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 }[event.key]
    if (!direction) return
    event.preventDefault()
    const next = (Math.round(value / step) + direction * (event.shiftKey ? 10 : 1)) * step
    onChange(Math.min(max, Math.max(min, next)))
  }
  return (
    <g
      role="slider"
      tabIndex={0}
      className={className}
      aria-label={name}
      aria-valuemin={min}
      aria-valuemax={max}
      aria-valuenow={value}
      aria-valuetext={text}
      transform={`translate(${x} ${y})`}
      onPointerDown={take}
      onPointerMove={(event) => start.current !== null && onDrag(event.clientX - start.current)}
      onPointerUp={release}
      onPointerCancel={release}
      onKeyDown={handleKey}
    >
      <circle className="reach" r="22" />
      <circle r="7" />
    </g>
  )
}
