import { TriangleAlert } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'

interface ViewfinderHudProps {
  focalLengthMm?: number
  tStop?: number
  focusDistanceM?: number
  shotSize?: string
  sensorLabel?: string
  cameraLabel?: string
  vignetteWarning?: string
}

/** How the picture is taken, as operators read it along the upper edge of a finder. */
export function ViewfinderHud(props: ViewfinderHudProps) {
  const { focalLengthMm, tStop, focusDistanceM, shotSize, sensorLabel, cameraLabel, vignetteWarning } = props
  const { locale } = useTranslation()
  const short = numberFormat(locale, { minimumFractionDigits: 1, maximumFractionDigits: 1 })
  return (
    <div className="finder-hud">
      {focalLengthMm !== undefined && <span>{Math.round(focalLengthMm)} mm</span>}
      {tStop !== undefined && <span>T{short.format(tStop)}</span>}
      {focusDistanceM !== undefined && <span>{short.format(focusDistanceM)} m</span>}
      {shotSize && <span className="is-size">{shotSize}</span>}
      {sensorLabel && <span>{sensorLabel}</span>}
      {cameraLabel && <span className="is-last">{cameraLabel}</span>}
      {vignetteWarning && (
        <p role="status">
          <TriangleAlert /> {vignetteWarning}
        </p>
      )}
    </div>
  )
}
