/*
 * Draws the sensor as a rectangle centred on the origin, with the lens's image circle around or
 * inside it. One scale turns millimetres into units of a 100 by 100 view box, and shapes painted
 * over each other make the lit and the dark parts. Without an image circle the whole sensor is
 * light.
 */
import { useId } from 'react'
import { useTranslation } from '@/i18n'
import type { CoverageSetup } from './coverageSetup'
import { useCoverageTexts } from './useCoverageTexts'
import './CoverageDrawing.css'

/** Image circle and sensor in scale. What the circle doesn't reach is dark, as it will be in the picture. */
export function CoverageDrawing({ widthMm, heightMm, imageCircleMm }: CoverageSetup) {
  const { t } = useTranslation()
  const { mm } = useCoverageTexts()
  // Ids count for the whole document, so a fixed one could make two drawings share a clip path.
  const clip = useId()
  if (!widthMm || !heightMm) return null
  const diagonal = Math.hypot(widthMm, heightMm)
  const circle = imageCircleMm ?? diagonal
  // A circle many times as large would leave a dot of the sensor.
  const scale = 100 / 1.04 / Math.min(Math.max(circle, diagonal), diagonal * 2.5)
  // Half sizes, as the origin is the centre. For 36 × 24 without a circle the diagonal is 43.27
  // and the scale 2.22, which gives x 40, y 26.7 and r 48.1, just inside the edge at 50.
  const [x, y, r] = [widthMm, heightMm, circle].map((mm) => (mm / 2) * scale) as [number, number, number]
  const sensor = `${-x},${-y} ${x},${-y} ${x},${y} ${-x},${y}`
  const sizeText = `${mm(widthMm)} × ${mm(heightMm)} mm`
  return (
    <svg
      className="coverage-drawing"
      viewBox="-50 -50 100 100"
      role="img"
      aria-label={t('lensCoverage.drawing', 'A sensor of {size} in the image circle', { size: sizeText })}
    >
      {imageCircleMm ? (
        <>
          <clipPath id={clip}>
            <polygon points={sensor} />
          </clipPath>
          <circle className="circle" r={r} />
          <polygon className="dark" points={sensor} />
          <circle className="light" r={r} clipPath={`url(#${clip})`} />
          <circle className="ink" r={r} />
        </>
      ) : (
        <polygon className="light" points={sensor} />
      )}
      <polygon className="ink" points={sensor} />
      <polyline className="now" points={`${-x},${-y} ${x},${y}`} />
      <text y={y + 6.8} fontSize="5.4" textAnchor="middle">
        {sizeText}
      </text>
    </svg>
  )
}
