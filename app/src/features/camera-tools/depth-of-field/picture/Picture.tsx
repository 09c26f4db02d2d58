import { memo, useId } from 'react'
import { calculateBlurDisc, type DofResult } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Person } from '../../kit'
import { lights, wallStops } from './scenery'
import './Picture.css'

interface PictureProps {
  result: DofResult
  /** The size of the picture: of the sensor, as much wider as the lens squeezes. */
  widthMm: number
  heightMm: number
}

/** The eyes stand a little above the middle, as one frames a person. */
const eyeLine = 0.4
/** The person is drawn a little beyond the frame, which a blur would otherwise fade out at its edges. */
const beyond = 0.12
/** How far the floor is below the eyes, in metres. */
const floor = 1.59

/** What the camera sees: a person and what is behind, in the size and with the blur that the setup gives. */
export function Picture({ result, widthMm, heightMm }: PictureProps) {
  const { t } = useTranslation()
  const id = useId()
  const [width, height] = widthMm && heightMm ? [widthMm, heightMm] : [36, 24]
  const { effectiveFocalLength, magnification, exact, visProsp, isTooClose } = result
  const { focusDistance, subjectDistance, backgroundDistance } = visProsp

  /** Millimetres of the picture for each metre at that distance, and the disc that a point there becomes. */
  const at = (distance: number) => ({
    scale: (effectiveFocalLength * (1 + magnification)) / distance,
    blur: calculateBlurDisc(
      effectiveFocalLength,
      exact.convertedAperture,
      focusDistance * 1000,
      distance * 1000,
    ),
  })
  const person = at(subjectDistance)
  const behind = at(backgroundDistance)
  const horizon = height * eyeLine
  const ground = (horizon + floor * behind.scale) / height
  const ramp = behind.blur / height / 2
  // A disc blurs as far as a bell curve a quarter as wide; below a pixel nobody sees it.
  const softness = (person.blur / 4 / width) * 100

  return (
    <div
      className="dof-picture"
      role="img"
      aria-label={t('dof.picture', 'What the camera sees')}
      style={{ aspectRatio: `${width} / ${height}`, background: '#111' }}
    >
      {!isTooClose && (
        <>
          <svg viewBox={`0 0 ${width} ${height}`} aria-hidden="true">
            <defs>
              <linearGradient id={`${id}-walls`}>
                {wallStops(width / behind.scale, behind.blur / behind.scale).map(
                  ({ key, offset, colour }) => (
                    <stop key={key} offset={offset} stopColor={colour} />
                  ),
                )}
              </linearGradient>
              <linearGradient id={`${id}-floor`} x2="0" y2="1">
                <stop offset="0" stopColor="#000" stopOpacity=".45" />
                <stop offset={ground - ramp} stopColor="#000" stopOpacity="0" />
                <stop offset={ground + ramp} stopColor="#0d0e0f" />
                <stop offset="1" stopColor="#151617" />
              </linearGradient>
            </defs>
            <rect width={width} height={height} fill={`url(#${id}-walls)`} />
            <rect width={width} height={height} fill={`url(#${id}-floor)`} />
            <g
              transform={`translate(${width / 2} ${horizon}) scale(${behind.scale})`}
              strokeLinecap="round"
              strokeWidth={Math.max(behind.blur, width / 250) / behind.scale}
            >
              <Lights />
            </g>
          </svg>
          <svg
            className="person"
            viewBox={`${-beyond * width} ${-beyond * height} ${(1 + 2 * beyond) * width} ${(1 + 2 * beyond) * height}`}
            aria-hidden="true"
            style={softness > 0.08 ? { filter: `blur(${softness}cqw)` } : undefined}
          >
            <g transform={`translate(${width / 2} ${horizon}) scale(${person.scale / 1000})`}>
              <Person id={id} />
            </g>
          </svg>
        </>
      )}
    </div>
  )
}

const Lights = memo(() =>
  lights.map(({ path, colour, opacity }) => <path key={path} d={path} stroke={colour} opacity={opacity} />),
)
