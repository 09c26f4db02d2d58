import { type KeyboardEvent, memo, type PointerEvent, type ReactNode, useId, useRef, useState } from 'react'
import type { Measure } from '@/data/camera-optics'
import { markAt, markFrom, placeOf, type RingMark } from './ringMarks'
import './Ring.css'

interface RingProps {
  label: string
  /** A few small words below the label. */
  note?: string
  value: number
  onChange: (value: number) => void
  marks: readonly RingMark[]
  shown: Measure
  /** The values between which the ring is tinted. */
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
        {sharp && (
          <i
            className="sharp"
            style={{
              marginLeft: placeOf(marks, sharp[0]) - place,
              width: placeOf(marks, sharp[1]) - placeOf(marks, sharp[0]),
            }}
          />
        )}
        <div className="moving" style={{ transform: `translateX(${-place}px)` }}>
          <Marks marks={marks} />
        </div>
        <i className="witness" />
      </div>
    </div>
  )
}

/** Hundreds of marks in two lines, and without a transform for each: browsers go through all of those in every frame. */
const Marks = memo(({ marks }: { marks: readonly RingMark[] }) => {
  const linesOf = (from: number, isWanted: (mark: RingMark) => boolean) =>
    marks
      .filter(isWanted)
      .map(({ place }) => `M${place.toFixed(1)} ${from}V${height}`)
      .join('')
  return (
    <svg className="ui-scale" height={height} aria-hidden="true">
      <rect className="end" x={(marks[0]?.place ?? 0) - 2000} width="2000" height={height} />
      <rect className="end" x={marks.at(-1)?.place} width="2000" height={height} />
      <path className="minor" d={linesOf(37, ({ label, hasLine = true }) => !label && hasLine)} />
      <path d={linesOf(32, ({ label }) => Boolean(label))} />
      {marks.map(
        ({ value, place, label }) =>
          label && (
            <text key={value} x={place} y="25">
              {label}
            </text>
          ),
      )}
    </svg>
  )
})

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
