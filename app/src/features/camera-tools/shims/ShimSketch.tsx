/*
 * Draws a fixed picture of sensor, shims and lens, and writes the flange distance below it. The
 * drawing isn't to scale and doesn't move with the error; only the caption does.
 */
import { flangeDistanceOf } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { useShimTexts } from './useShimTexts'
import './ShimSketch.css'

/** Where the flange is, and where the shims lie that move it. */
export function ShimSketch({ mount, errorMm }: { mount: string; errorMm: number }) {
  const { t } = useTranslation()
  const { millimetres } = useShimTexts()
  // A mount without a known distance counts as 0, so the caption then shows the error alone.
  const nominal = flangeDistanceOf(mount) ?? 0
  const measured = millimetres(nominal + errorMm)
  const usual = t('shims.usual', '{mount} has {length}', { mount, length: millimetres(nominal) })
  // Compares the texts, not the numbers: 52.07 differs from 52.00, but an error of 0.004 mm reads
  // 52.00 too and counts as none.
  const isOff = measured !== millimetres(nominal)
  return (
    <figure className="shim-sketch">
      <svg viewBox="0 6 580 176" aria-hidden="true">
        <path className="solid" d="M40 34h12v120H40z" />
        <path className="ink" d="M52 34h212v120H52" />
        <path className="shims" d="M264 24h12v140h-12zM276 24h6v140h-6z" />
        <path className="ink" d="M282 24v140M282 44h250q26 0 26 26v48q0 26-26 26H282" />
        <path className="line" d="M350 44v100M372 44v100M470 44v100M46 176h230M46 170v12M276 170v12" />
        <text x="40" y="22">
          {t('shims.sensor', 'Sensor')}
        </text>
        <text x="292" y="22">
          {t('shims.shims', 'Shims')}
        </text>
      </svg>
      <figcaption>{isOff ? `${measured} mm, ${usual}` : `${usual} mm`}</figcaption>
    </figure>
  )
}
