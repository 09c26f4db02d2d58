import { millimetres } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { useLengths } from '../kit'
import './ReachStrip.css'

export interface Reach {
  label: string
  fromMm: number
  toMm: number
}

const ticks = {
  metric: { unit: 'm', at: [0.1, 0.2, 0.3, 0.5, 1, 2, 5, 10, 20, 50, 100] },
  imperial: { unit: 'ft', at: [0.5, 1, 2, 3, 5, 10, 20, 50, 100, 200] },
} as const

/** Where one can focus without diopters and with them, on the scale of a lens: each doubling is as long. */
export function ReachStrip({ without, with: stacked }: { without: Reach; with?: Reach }) {
  const { t, locale } = useTranslation()
  const { units, text } = useLengths()
  const reaches = stacked ? [without, stacked] : [without]
  const start = Math.min(...reaches.map(({ fromMm }) => fromMm)) * 0.82
  const end = Math.max(start * 30, 10_000)
  // The last percent is for what is infinitely far.
  const placeOf = (mm: number) =>
    Number.isFinite(mm) ? Math.min(97, (Math.log(mm / start) / Math.log(end / start)) * 97) : 100
  const { unit, at } = ticks[units]
  const shown = at.filter((value) => {
    const place = placeOf(value * millimetres[unit])
    return place > 3 && place < 93
  })
  return (
    <div className="reach-strip">
      {reaches.map(({ label, fromMm, toMm }) => (
        <div key={label} className="reach" style={{ '--from': `${placeOf(fromMm)}%` } as object}>
          <b>
            {label}
            <span className="sr-only">
              {t('diopterCalculator.fromTo', ': {from} to {to}', { from: text(fromMm), to: text(toMm) })}
            </span>
          </b>
          <i style={{ right: `${100 - placeOf(toMm)}%` }} />
        </div>
      ))}
      <div className="axis" aria-hidden="true">
        {shown.map((value, index) => (
          <span key={value} style={{ left: `${placeOf(value * millimetres[unit])}%` }}>
            {numberFormat(locale).format(value)}
            {index === 0 && ` ${unit}`}
          </span>
        ))}
        <span style={{ left: '99%' }}>∞</span>
      </div>
    </div>
  )
}
