/*
 * Draws a scale of degrees that slides below a fixed mark and turns a value by drag or by arrow
 * key. A drag starts from the value at pointer down, reports each step through `onTurn` and ends
 * with either `onChange` or a return to the old value. Keys skip the preview and call `onChange`
 * at once.
 */
import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react'
import './TurnDial.css'

interface TurnDialProps {
  label: string
  /** The direction in degrees. */
  value: number
  /** Called with each step of the thumb; the value is kept when it lets go. */
  onTurn: (degrees: number) => void
  onChange: (degrees: number) => void
}

const pixelsPerDegree = 4.4
/** Degrees to each side, enough for a tablet. */
const shown = 90
/**
 * Whole degrees from 0 to 359: -1 becomes 359, and 359.6 rounds to 360 and becomes 0.
 */
const around = (degrees: number) => ((Math.round(degrees) % 360) + 360) % 360

/** An engraved ring that a thumb turns below its witness mark. */
export function TurnDial({ label, value, onTurn, onChange }: TurnDialProps) {
  // Null while nobody drags. During a drag it is neither rounded nor wrapped, so the ring glides
  // past 0 without a jump.
  const [turned, setTurned] = useState<number | null>(null)
  const start = useRef({ x: 0, value: 0 })
  const now = turned ?? value
  const move = (event: PointerEvent) => {
    if (turned === null) return
    // Dragging left raises the value: 44 pixels to the left of the start turn 90 into 100.
    const next = start.current.value - (event.clientX - start.current.x) / pixelsPerDegree
    setTurned(next)
    onTurn(around(next))
  }
  const end = (event: PointerEvent) => {
    if (turned === null) return
    setTurned(null)
    // A cancelled drag, or one that ends on the same degree, restores the preview instead of
    // saving.
    if (event.type === 'pointerup' && around(turned) !== around(value)) onChange(around(turned))
    else onTurn(value)
  }
  const handleKey = (event: KeyboardEvent) => {
    const steps: Record<string, number> = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 }
    const step = steps[event.key]
    if (!step) return
    event.preventDefault()
    event.stopPropagation()
    onChange(around(value + step * (event.shiftKey ? 15 : 1)))
  }
  // Rounded down to an even number, so ticks stay on fixed degrees while the ring moves. At 45
  // they run from -46 to 136, covering 90 to each side.
  const first = Math.floor((now - shown) / 2) * 2
  const ticks = Array.from({ length: shown + 2 }, (_, index) => first + index * 2)
  return (
    <div
      className="turn-dial"
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={359}
      aria-valuenow={around(now)}
      aria-valuetext={`${around(now)}°`}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId)
        start.current = { x: event.clientX, value }
        setTurned(value)
      }}
      onPointerMove={move}
      onPointerUp={end}
      onPointerCancel={end}
      onKeyDown={handleKey}
    >
      <svg height="42" aria-hidden="true">
        <svg x="50%" overflow="visible" aria-hidden="true">
          {ticks.map((tick) => {
            const x = (tick - now) * pixelsPerDegree
            const isMajor = tick % 10 === 0
            return (
              <g key={tick} transform={`translate(${x} 0)`}>
                <line y1={isMajor ? 20 : 28} y2="38" className={isMajor ? undefined : 'minor'} />
                {isMajor && <text y="13">{around(tick)}°</text>}
              </g>
            )
          })}
          <path className="now" d="M-6 16h12l-6 7zM-1 18h2v24h-2z" />
        </svg>
        <line x1="0" x2="100%" y1="38.5" y2="38.5" />
      </svg>
    </div>
  )
}
