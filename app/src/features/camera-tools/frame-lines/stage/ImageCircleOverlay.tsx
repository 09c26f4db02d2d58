import type { CSSProperties } from 'react'
import type { SensorMode } from '@/data/devices'
import { pictureSizeOf } from '@/data/framelines'

interface ImageCircleOverlayProps {
  sensorMode: SensorMode
  lens: { imageCircleMm?: number } | undefined
  /** The place and size of the area that the circle is drawn in. */
  style?: CSSProperties
}

/** How far the light of a lens reaches, to the scale of the sensor. */
export function ImageCircleOverlay({ sensorMode, lens, style }: ImageCircleOverlayProps) {
  if (!lens?.imageCircleMm) return null
  const { width, height } = pictureSizeOf(sensorMode)
  const perMm = width / (sensorMode.widthMm || 23.76)
  return (
    <svg
      className="image-circle"
      viewBox={`0 0 ${width} ${height}`}
      aria-hidden="true"
      style={{ pointerEvents: 'none', ...style }}
    >
      <circle
        cx={width / 2}
        cy={height / 2}
        r={(lens.imageCircleMm / 2) * perMm}
        fill="red"
        fillOpacity=".1"
        stroke="red"
        strokeOpacity=".8"
        strokeWidth={0.002 * width}
        strokeDasharray={0.01 * width}
      />
    </svg>
  )
}
