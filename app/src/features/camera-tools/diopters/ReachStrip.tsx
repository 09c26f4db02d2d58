import { memo } from 'react'
import { type LengthUnits, millimetres } from '@/data/camera-optics'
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
const starts = [20, 50, 80, 120, 180, 250, 400, 600, 900, 1500, 3000, 10_000, 30_000]

/** Where a distance lies on the strip, in percent. The last ones are for what is infinitely far. */
const placeOf = (mm: number, startMm: number): number =>
  Number.isFinite(mm)
    ? Math.min(97, (Math.log(mm / startMm) / Math.log(Math.max(30, 10_000 / startMm))) * 97)
    : 100

const Axis = memo(function Axis({ startMm, units }: { startMm: number; units: LengthUnits }) {
  const { locale } = useTranslation()
  const { unit, at } = ticks[units]
  const shown = at
    .map((value) => ({ value, place: placeOf(value * millimetres[unit], startMm) }))
    .filter(({ place }) => place > 3 && place < 93)
  return (
    <div className="axis" aria-hidden="true">
      {shown.map(({ value, place }, index) => (
        <span key={value} style={{ left: `${place}%` }}>
          {numberFormat(locale).format(value)}
          {index === 0 && ` ${unit}`}
        </span>
      ))}
      <span style={{ left: '99%' }}>∞</span>
    </div>
  )
})

/** Where one can focus without diopters and with them, on the scale of a lens: each doubling is as long. */
export function ReachStrip({ without, with: stacked }: { without: Reach; with?: Reach }) {
  const { t } = useTranslation()
  const { units, text } = useLengths()
  const reaches = stacked ? [without, stacked] : [without]
  const nearest = Math.min(...reaches.map(({ fromMm }) => fromMm))
  // In steps, so that the scale stands still while a value is changed.
  const startMm = starts.findLast((start) => start < nearest * 0.9) ?? nearest / 2
  return (
    <div className="reach-strip">
      {reaches.map(({ label, fromMm, toMm }) => (
        <div key={label} className="reach">
          <b style={{ left: `${Math.min(60, placeOf(fromMm, startMm))}%` }}>
            {label}
            <span className="sr-only">
              {t('diopterCalculator.fromTo', ': {from} to {to}', { from: text(fromMm), to: text(toMm) })}
            </span>
          </b>
          <i style={{ left: `${placeOf(fromMm, startMm)}%`, right: `${100 - placeOf(toMm, startMm)}%` }} />
        </div>
      ))}
      <Axis startMm={startMm} units={units} />
    </div>
  )
}
