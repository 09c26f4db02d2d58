import { type KeyboardEvent, memo, type PointerEvent, type ReactNode, useId, useRef, useState } from 'react'
import type { Measure } from '@/data/camera-optics'
import { markAt, markFrom, placeOf, type RingMark } from './ringMarks'
import './Ring.css'

interface RingProps {
  label: string
  /** Small below the label. */
  note?: string
  value: number
  onChange: (value: number) => void
  marks: readonly RingMark[]
  shown: Measure
  /** From and to which value the tinted part reaches. */
  sharp?: readonly [from: number, to: number]
  /** The field that takes the value's place after a press on it. */
  field: ReactNode
}

const height = 46

/** A lens ring: the scale moves under a mark that stands still, and snaps to what is engraved. */
export function Ring({ label, note, value, onChange, marks, shown, sharp, field }: RingProps) {
  const id = useId()
  const [isTyping, setIsTyping] = useState(false)
  /** Where the scale is held while a finger moves it. */
  const [held, setHeld] = useState<number | null>(null)
  const grip = useRef({ x: 0, place: 0 })
  const first = marks[0]
  const last = marks.at(-1)
  if (!first || !last) return null

  const place = held ?? placeOf(marks, value)
  const set = (mark: RingMark | undefined) => {
    if (mark && mark.value !== value) onChange(mark.value)
  }
  const take = (event: PointerEvent) => {
    if (event.button !== 0) return
    event.currentTarget.setPointerCapture(event.pointerId)
    grip.current = { x: event.clientX, place }
    setHeld(place)
  }
  const turn = (event: PointerEvent) => {
    if (held === null) return
    const turned = grip.current.place + grip.current.x - event.clientX
    const next = Math.min(last.place, Math.max(first.place, turned))
    setHeld(next)
    set(markAt(marks, next))
  }
  const release = () => setHeld(null)
  const handleKey = (event: KeyboardEvent) => {
    const stepsOf: Record<string, number> = {
      ArrowLeft: -1,
      ArrowDown: -1,
      ArrowRight: 1,
      ArrowUp: 1,
      PageDown: -10,
      PageUp: 10,
      Home: Number.NEGATIVE_INFINITY,
      End: Number.POSITIVE_INFINITY,
    }
    const steps = stepsOf[event.key]
    if (event.key === 'Enter') setIsTyping(true)
    else if (steps) set(markFrom(marks, value, steps * (event.shiftKey ? 10 : 1)))
    else return
    event.preventDefault()
  }
  return (
    <div className="dof-ring">
      <div className="line">
        <span>
          <span id={id}>{label}</span>
          {note && <small>{note}</small>}
        </span>
        {isTyping ? (
          <Typing onDone={() => setIsTyping(false)}>{field}</Typing>
        ) : (
          <button type="button" aria-labelledby={`${id} ${id}-value`} onClick={() => setIsTyping(true)}>
            <b id={`${id}-value`}>
              {shown.value}
              {shown.unit && <small> {shown.unit}</small>}
            </b>
          </button>
        )}
      </div>
      <div
        role="slider"
        tabIndex={0}
        className="scale"
        aria-labelledby={id}
        aria-valuemin={first.value}
        aria-valuemax={last.value}
        aria-valuenow={value}
        aria-valuetext={`${shown.value} ${shown.unit}`.trim()}
        onPointerDown={take}
        onPointerMove={turn}
        onPointerUp={release}
        onPointerCancel={release}
        onKeyDown={handleKey}
      >
        <svg className="ui-scale" height={height} aria-hidden="true">
          <svg x="50%" overflow="visible" aria-hidden="true">
            <g transform={`translate(${-place})`}>
              <rect className="end" x={first.place - 2000} width="2000" height={height - 1} />
              <rect className="end" x={last.place} width="2000" height={height - 1} />
              {sharp && <Sharp from={placeOf(marks, sharp[0])} to={placeOf(marks, sharp[1])} />}
              <Marks marks={marks} />
            </g>
          </svg>
          <line x1="0" x2="100%" y1={height - 1} y2={height - 1} />
          <line className="now" x1="50%" x2="50%" y1="30" y2={height} />
        </svg>
      </div>
    </div>
  )
}

const Sharp = ({ from, to }: { from: number; to: number }) => (
  <rect className="sharp" x={from} width={Math.max(1, to - from)} height={height - 1} />
)

/** Hundreds of lines, which stay as they are while the ring turns. */
const Marks = memo(({ marks }: { marks: readonly RingMark[] }) =>
  marks.map(
    ({ value, place, label, hasLine = true }) =>
      (label || hasLine) && (
        <g key={value} transform={`translate(${place})`}>
          <line className={label ? undefined : 'minor'} y1={label ? 32 : 37} y2={height - 1} />
          {label && <text y="25">{label}</text>}
        </g>
      ),
  ),
)

function Typing({ onDone, children }: { onDone: () => void; children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only hears what happens in the field
    <div
      className="typing"
      ref={(element) => element?.querySelector('input')?.focus()}
      onBlur={onDone}
      onKeyDown={({ key }) => {
        if (key === 'Enter' || key === 'Escape') onDone()
      }}
    >
      {children}
    </div>
  )
}
