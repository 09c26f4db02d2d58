/*
 * Draws the camera, the person and the background from the side as an SVG and lets three distances
 * be dragged in it. The distances of the setup give the range, and the range and the measured
 * width give the pixels per metre from which the positions along the floor follow. A handle
 * reports pixels; they are turned back into metres, rounded, clamped and passed to onChange, and
 * the new setup comes back as a prop. While something is held, the state keeps the range and the
 * starting distance, so that scale and reference point stand still.
 */
import { memo, useRef, useState } from 'react'
import { type DofResult, type LengthUnits, millimetres } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { useContentSize } from '@/shared/hooks/ui/useContentSize'
import { numberFormat } from '@/shared/utils/numberFormat'
import { useLengths } from '../../kit'
import type { DofSetup } from '../dofSetup'
import { farthest, roundStep } from '../rings/ringMarks'
import { Handle } from './Handle'
import './Scene.css'

interface SceneProps {
  setup: DofSetup
  result: DofResult
  /**
   * A change can hold two distances at once, as moving the person can push the background along.
   */
  onChange: (change: Partial<DofSetup>) => void
}

/**
 * Pixels of the drawing: distance zero lies at left, and right is the margin beyond the end of the
 * range.
 */
const left = 46
const right = 26
const ground = 190
/** The lens, in metres above the floor. */
const lensHeight = 1.5

const places = ['focusDistance', 'subjectDistance', 'backgroundDistance'] as const
type Place = (typeof places)[number]

/** Camera, person and background from the side, to scale; focus, person and background are dragged. */
export function Scene({ setup, result, onChange }: SceneProps) {
  const { t, locale } = useTranslation()
  const { units, text } = useLengths()
  const frame = useRef<HTMLElement>(null)
  // 760 stands in while the width measures as zero.
  const width = useContentSize(frame).width || 760
  /** The scale stays while something is dragged: it would run away from the pointer. */
  const [held, setHeld] = useState<{ place: Place; start: number; range: number } | null>(null)

  const { focusDistance, subjectDistance, backgroundDistance } = setup
  // A focus from a tenth of farthest on doesn't count for the scale, or it would squeeze person
  // and background into the left edge.
  const shownFocus = focusDistance < farthest / 10 ? focusDistance : 0
  // With the person and the focus at 3 m and the background at 10 m the range is 10.6 m; at a
  // width of 760 that gives 688 / 10.6, about 65 pixels per metre. The 0.5 keeps the range above
  // zero, as it is divided by below.
  const range = held?.range ?? Math.max(backgroundDistance, subjectDistance, shownFocus, 0.5) * 1.06
  const perMetre = (width - left - right) / range
  // Stops at 1.2 times the range, so an infinite distance still gets a finite coordinate, which
  // lies past the right edge at a width of 760.
  const x = (metres: number) => left + Math.min(metres, range * 1.2) * perMetre
  // A macro set-up would otherwise show nothing but the person's knee.
  const tall = Math.min(perMetre, 66)
  const lensY = ground - lensHeight * tall
  // Half the height of the picture at the right edge. Pixels along the floor divided by perMetre
  // are metres, and times tall they are pixels of height, which has its own scale once perMetre
  // exceeds 66.
  const half = Math.tan((result.exact.vFovDegrees * Math.PI) / 360) * (width - left) * (tall / perMetre)

  // With the person at 4 m and the background at 5 m, dragging the person to 7 m moves both to 7
  // m, while dragging the background to 2 m leaves it at 4 m.
  const change = (place: Place, metres: number) => {
    const value = Math.min(Math.max(metres, 0.1), 1000)
    // Nobody stands behind the background.
    if (place === 'subjectDistance')
      onChange({ subjectDistance: value, backgroundDistance: Math.max(value, backgroundDistance) })
    else if (place === 'backgroundDistance')
      onChange({ backgroundDistance: Math.max(value, subjectDistance) })
    else onChange({ focusDistance: value })
  }
  // Asks for a step worth about two pixels of floor, so a drag stays fine at whatever scale is
  // shown.
  const step = roundStep(2 / perMetre, units)
  const names: Record<Place, string> = {
    focusDistance: t('dof.focus', 'Focus'),
    subjectDistance: t('dof.person', 'Person'),
    backgroundDistance: t('dof.background', 'Background'),
  }
  const handleOf = (place: Place) => ({
    name: names[place],
    value: setup[place],
    text: text(setup[place] >= farthest ? Number.POSITIVE_INFINITY : setup[place] * 1000),
    x: x(setup[place]),
    min: 0.1,
    max: 1000,
    step,
    // Letting go clears the frozen range, and the scale fits the distances again.
    onHold: (isHeld: boolean) => setHeld(isHeld ? { place, start: setup[place], range } : null),
    // Counts from the distance at the start of the drag, so rounding doesn't add up from move to
    // move.
    onDrag: (moved: number) => {
      if (held) change(place, Math.round((held.start + moved / perMetre) / step) * step)
    },
    onChange: (value: number) => change(place, value),
  })

  const { nearLimit, farLimit } = result.visProsp
  const focusX = x(focusDistance)
  // A focus slightly past the range still fits into the right margin: at a width of 760, 3 percent
  // is about 21 of its 26 pixels.
  const isFocusSeen = focusDistance <= range * 1.03
  const personX = x(subjectDistance)
  const backgroundX = x(backgroundDistance)
  const nameOf = (place: Place) => `${names[place]} ${text(setup[place] * 1000)}`
  // Estimates half a label at 3.7 pixels a character, so 20 characters give 74. Half is what
  // counts, since the text is centred on its x.
  const halfOf = (place: Place) => nameOf(place).length * 3.7
  const backgroundAt = Math.min(width - 8 - halfOf('backgroundDistance'), backgroundX)
  // The farthest right that the person's label can be centred with 16 pixels left before the
  // background's label.
  const beside = backgroundAt - halfOf('backgroundDistance') - 16 - halfOf('subjectDistance')
  // Where there is no room for both labels, staying 8 pixels inside the left edge wins over the
  // gap.
  const personAt = Math.max(8 + halfOf('subjectDistance'), Math.min(personX, beside))
  return (
    <section ref={frame} className="ui-card dof-scene" aria-label={t('dof.scene', 'The scene from the side')}>
      {/* biome-ignore lint/a11y/noSvgWithoutTitle: the section has the name, and each handle its own */}
      <svg width={width} height="238" viewBox={`0 0 ${width} 238`} textAnchor="middle">
        <path className="cone" d={`M${left + 8} ${lensY}L${width} ${lensY - half}V${lensY + half}Z`} />
        <rect className="below" y={ground} width={width} height="48" />
        <rect className="wall" x={backgroundX - 6} y="25" width="12" height={ground - 25} />
        <g className="person" transform={`translate(${personX} ${ground}) scale(${(1.75 * tall) / 115.5})`}>
          <circle cy="-106.9" r="8.5" />
          <path d="M-11-56.8V-87.8q0-10 11-10t11 10V-56.8H7V0H1.5V-52.8H-1.5V0H-7V-56.8z" />
        </g>
        {!result.isTooClose && (
          <rect
            className="zone"
            x={x(nearLimit)}
            y="18"
            width={Math.max(2, x(farLimit) - x(nearLimit))}
            height={ground - 18}
          />
        )}
        <g className="camera" transform={`translate(${left - 46} ${lensY})`}>
          <rect x="20" y="-10" width="24" height="19" rx="2.5" />
          <rect x="44" y="-7" width="12" height="13" rx="1.5" />
          <path d={`M32 9L16 ${ground - lensY}M32 9L48 ${ground - lensY}M32 9V${ground - lensY}`} />
        </g>
        <line className="floor" x2={width} y1={ground} y2={ground} />
        <Distances {...{ range, perMetre, units, locale }} />
        {isFocusSeen && (
          <>
            <line className="focus" x1={focusX} x2={focusX} y1="16" y2={ground} />
            <text
              className="name"
              x={focusX + (focusX > width - 130 ? -14 : 14)}
              y="20"
              textAnchor={focusX > width - 130 ? 'end' : 'start'}
            >
              {nameOf('focusDistance')}
            </text>
            <Handle {...handleOf('focusDistance')} y={16} className="on-focus" />
          </>
        )}
        <text className="name" x={personAt} y="231">
          {nameOf('subjectDistance')}
        </text>
        <text className="name" x={backgroundAt} y="231">
          {nameOf('backgroundDistance')}
        </text>
        <Handle {...handleOf('backgroundDistance')} y={ground} />
        <Handle {...handleOf('subjectDistance')} y={ground} />
      </svg>
    </section>
  )
}

/**
 * Plain values, so memo can compare them and skip the marks while the scale stands still.
 */
interface DistancesProps {
  /** How far the scale reaches, in metres. */
  range: number
  perMetre: number
  units: LengthUnits
  locale: string
}

/** Along the floor; they stay while the focus moves. */
const Distances = memo(({ range, perMetre, units, locale }: DistancesProps) => {
  // Metres in one unit of the labels. Positions stay in metres; the division happens when a number
  // is written.
  const unit = units === 'metric' ? 1 : millimetres.ft / 1000
  const step = roundStep(70 / perMetre, units)
  // The tiny addition keeps the last mark when a division falls just short: 0.3 / 0.1 is
  // 2.9999999999999996 in floating point. The 1 adds the mark at zero.
  return Array.from({ length: Math.floor(range / step + 1e-6) + 1 }, (_, index) => index * step).map(
    (metres) => (
      <g key={metres} transform={`translate(${left + metres * perMetre} ${ground})`}>
        <line className="floor" y2="8" />
        <text y="22">
          {numberFormat(locale, { maximumFractionDigits: 2 }).format(metres / unit)}
          {metres === 0 && (units === 'metric' ? ' m' : ' ft')}
        </text>
      </g>
    ),
  )
})
