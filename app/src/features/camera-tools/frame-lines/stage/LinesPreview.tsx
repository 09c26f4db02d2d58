/*
 * Draws the outlines and labels of the lines over a backdrop, with an optional centre cross and
 * the image circle of a lens. outlinesOf gives the geometry in pixels of the picture, and
 * PictureStage hands over the scale by which it is multiplied here. The viewBox is as large as the
 * picture on the screen, so the least widths and the offsets of the labels count in pixels of the
 * screen.
 */
import type { SensorMode } from '@/data/devices'
import { centerArm, type FrameLine, outlinesOf, pictureSizeOf } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { Backdrop } from './Backdrop'
import { ImageCircleOverlay } from './ImageCircleOverlay'
import { PictureStage } from './PictureStage'
import './LinesPreview.css'

interface LinesPreviewProps {
  mode: SensorMode
  lines: readonly FrameLine[]
  squeeze: number
  hasCenter: boolean
  lens: { imageCircleMm?: number } | undefined
}

/** The lines over a picture. They are never thinner than the screen can show. */
export function LinesPreview({ mode, lines, squeeze, hasCenter, lens }: LinesPreviewProps) {
  const { t } = useTranslation()
  const size = pictureSizeOf(mode)
  const outlines = outlinesOf(mode, lines, squeeze)
  const names = outlines.map(({ label }) => label).join(', ')
  return (
    <PictureStage size={size}>
      {(scale) => {
        const width = size.width * scale
        const height = size.height * scale
        // Half the length of the cross. An arm of 40 at a scale of 0.1 would be only 4 long, so 8
        // is used.
        const arm = Math.max(8, centerArm(size) * scale)
        // A shading path runs round the whole picture and then round the line, and the evenodd
        // rule leaves the inner rectangle clear. Where the outsides of two shaded lines overlap,
        // the dark adds up. The shading comes first, so that strokes and labels lie on top of it.
        return (
          <>
            <Backdrop />
            <svg
              className="frame-lines-preview"
              viewBox={`0 0 ${width} ${height}`}
              role="img"
              aria-label={t('frameLineComposer.preview', 'Frame lines in the picture: {names}', { names })}
            >
              {outlines
                .filter(({ isShaded }) => isShaded)
                .map((line) => (
                  <path
                    key={line.id}
                    fillOpacity=".5"
                    fillRule="evenodd"
                    d={`M0 0H${width}V${height}H0ZM${line.x * scale} ${line.y * scale}h${line.width * scale}v${line.height * scale}h${-line.width * scale}Z`}
                  />
                ))}
              {outlines.map((line) => {
                // A lineWidth of 4 at a scale of 0.25 would be 1 wide, so it is raised to 1.5.
                const stroke = Math.max(1.5, line.lineWidth * scale)
                // Dashes follow the width that is really drawn, not the scale. A dash of 12 at a
                // lineWidth of 4 is three widths long and becomes 4.5 at a stroke of 1.5; the
                // scale of 0.25 alone would give 3 and crowd the pattern.
                const dashes = line.dashes.map((length) => (length / line.lineWidth) * stroke)
                // An empty list of dashes joins to an empty string, which becomes undefined and
                // leaves the attribute out. The label starts within the left and top edges even if
                // the line begins outside the picture.
                return (
                  <g key={line.id} fill={line.color}>
                    <rect
                      x={line.x * scale}
                      y={line.y * scale}
                      width={line.width * scale}
                      height={line.height * scale}
                      fill="none"
                      stroke={line.color}
                      strokeWidth={stroke}
                      strokeDasharray={dashes.join(' ') || undefined}
                    />
                    <text x={Math.max(0, line.x * scale) + 6} y={Math.max(0, line.y * scale) + 17}>
                      {line.label}
                    </text>
                  </g>
                )
              })}
              {hasCenter && (
                <path
                  stroke="#fff"
                  strokeWidth="1.5"
                  d={`M${width / 2 - arm} ${height / 2}h${2 * arm}M${width / 2} ${height / 2 - arm}v${2 * arm}`}
                />
              )}
            </svg>
            <ImageCircleOverlay sensorMode={mode} lens={lens} />
          </>
        )
      }}
    </PictureStage>
  )
}
