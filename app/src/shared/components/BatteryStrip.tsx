import { useTranslation } from '@/i18n'
import './BatteryStrip.css'

interface BatteryStripProps {
  /** How many hours one battery lasts. */
  runtimeHours: number
  /** Length of the shooting day, in hours. */
  hours?: number
  /** Writes the hours below the strip. */
  withHours?: boolean
}

// More blocks than pixels would only be a grey bar.
const mostBlocks = 60

/** One block per battery over the day; a gap is a swap. */
export function BatteryStrip({ runtimeHours, hours = 10, withHours = false }: BatteryStripProps) {
  const { t } = useTranslation()
  if (!(runtimeHours > 0) || !(hours > 0)) return null
  const count = Math.min(mostBlocks, Math.ceil(hours / runtimeHours - 1e-9))
  const blocks = Array.from({ length: count }, (_, index) =>
    Math.min(runtimeHours, hours - index * runtimeHours),
  )
  const marks = Array.from({ length: Math.floor(hours / 2) + 1 }, (_, index) => index * 2)
  return (
    <div className="ui-batteries" aria-hidden="true">
      <div className="blocks">
        {blocks.map((length, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a battery is its position
          <i key={index} style={{ flexGrow: length }} />
        ))}
      </div>
      {withHours && (
        <div className="marks">
          {marks.map((mark) => (
            <span key={mark} style={{ left: `${(mark / hours) * 100}%` }}>
              {mark === marks.at(-1) ? t('ui.hours', '{count} h', { count: mark }) : mark}
            </span>
          ))}
        </div>
      )}
    </div>
  )
}
