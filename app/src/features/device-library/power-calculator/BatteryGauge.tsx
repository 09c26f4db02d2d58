import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import './BatteryGauge.css'

const radius = 33
const length = 2 * radius * Math.PI

/** A percentage as a ring that starts at the top. */
export function BatteryGauge({ percent, label }: { percent: number; label: string }) {
  const { locale } = useTranslation()
  const shown = Math.min(100, Math.max(0, percent))
  return (
    <span className="battery-gauge" role="img" aria-label={label}>
      <svg width="76" height="76" viewBox="0 0 76 76" aria-hidden="true">
        <circle className="track" cx="38" cy="38" r={radius} />
        <circle
          className="value"
          cx="38"
          cy="38"
          r={radius}
          strokeDasharray={length}
          strokeDashoffset={length * (1 - shown / 100)}
        />
      </svg>
      <b>{numberFormat(locale, { style: 'percent' }).format(percent / 100)}</b>
    </span>
  )
}
