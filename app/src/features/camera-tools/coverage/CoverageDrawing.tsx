import { useId } from 'react'
import { useTranslation } from '@/i18n'
import type { CoverageSetup } from './coverageSetup'
import { useCoverageTexts } from './useCoverageTexts'
import './CoverageDrawing.css'

/** Image circle and sensor in scale. What the circle doesn't reach is dark, as it will be in the picture. */
export function CoverageDrawing({ widthMm, heightMm, imageCircleMm }: CoverageSetup) {
  const { t } = useTranslation()
  const { mm } = useCoverageTexts()
  const clip = useId()
  if (!widthMm || !heightMm) return null
  const diagonal = Math.hypot(widthMm, heightMm)
  const circle = imageCircleMm ?? diagonal
  // A circle many times as large would leave a dot of the sensor.
  const size = Math.min(Math.max(circle, diagonal), diagonal * 2.5) * 1.04
  const sensor = { x: -widthMm / 2, y: -heightMm / 2, width: widthMm, height: heightMm }
  const sizeText = `${mm(widthMm)} × ${mm(heightMm)} mm`
  return (
    <svg
      className="coverage-drawing"
      viewBox={`${-size / 2} ${-size / 2} ${size} ${size}`}
      role="img"
      aria-label={t('lensCoverage.drawing', 'A sensor of {size} in the image circle', { size: sizeText })}
    >
      <clipPath id={clip}>
        <rect {...sensor} />
      </clipPath>
      {imageCircleMm && <circle className="circle" r={circle / 2} />}
      <rect className={imageCircleMm ? 'dark' : 'light'} {...sensor} />
      <circle className="light" r={circle / 2} clipPath={`url(#${clip})`} />
      {imageCircleMm && <circle className="ink" r={circle / 2} />}
      <rect className="ink" {...sensor} />
      <path className="now" d={`M${-widthMm / 2} ${-heightMm / 2}L${widthMm / 2} ${heightMm / 2}`} />
      <text y={heightMm / 2 + size * 0.068} fontSize={size * 0.054} textAnchor="middle">
        {sizeText}
      </text>
    </svg>
  )
}
