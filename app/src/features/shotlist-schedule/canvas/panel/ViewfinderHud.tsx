/*
 * Lists the camera's readings in one row and, below them, a warning if there is one. Each reading
 * is left out when its value is missing, so the row needs no placeholders.
 */
import { TriangleAlert } from 'lucide-react'
import { useUserUnits } from '@/core/state'
import { measureText } from '@/data/camera-optics'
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
  // Numbers are compared with undefined, so a 0 would still be shown; texts are also left out when
  // empty.
  const { focalLengthMm, tStop, focusDistanceM, shotSize, sensorLabel, cameraLabel, vignetteWarning } = props
  const { locale } = useTranslation()
  const units = useUserUnits()
  // One decimal, no more and no fewer: a stop of 2 reads T2.0 in English.
  const short = numberFormat(locale, { minimumFractionDigits: 1, maximumFractionDigits: 1 })
  // The distance arrives in metres. `measureText` is given millimetres, so 2.5 goes in as 2500.
  return (
    <div className="finder-hud">
      {focalLengthMm !== undefined && <span>{Math.round(focalLengthMm)} mm</span>}
      {tStop !== undefined && <span>T{short.format(tStop)}</span>}
      {focusDistanceM !== undefined && (
        <span>
          {units === 'metric'
            ? `${short.format(focusDistanceM)} m`
            : measureText(focusDistanceM * 1000, units, { locale })}
        </span>
      )}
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
