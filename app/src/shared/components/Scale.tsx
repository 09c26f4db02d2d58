import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import './Scale.css'

interface ScaleProps {
  value: number
  /** Value at the right end; without one, a round number that holds value and limit. */
  max?: number
  /** The rating, above which the scale is red. */
  limit?: number
  /** Value from which the scale is amber; 80 % of the limit unless given. */
  near?: number
  /** Unit behind the last numeral. */
  unit?: string
}

const steps = [1, 2, 2.5, 5, 10]

/** The distance of numerals that gives four to seven of them. */
function stepFor(max: number): number {
  const power = 10 ** Math.floor(Math.log10(max / 6))
  return power * (steps.find((step) => max / (power * step) <= 7) ?? 10)
}

/** An engraved scale with a witness mark. The same fact has to stand beside it in words. */
export function Scale({ value, max, limit, near = limit && limit * 0.8, unit = '' }: ScaleProps) {
  const { locale } = useTranslation()
  const needed = Math.max(value, (limit ?? 0) * 1.2, Number.MIN_VALUE) || 1
  const step = stepFor(max ?? needed)
  const end = max ?? Math.ceil(needed / step - 1e-9) * step
  const percent = (at: number) => `${Math.min(100, Math.max(0, (at / end) * 100)).toFixed(2)}%`
  const numerals = Array.from({ length: Math.floor(end / step + 1e-9) + 1 }, (_, index) => index * step)
  const ticks = Array.from({ length: Math.floor((end / step) * 4 + 1e-9) + 1 }, (_, index) => index)
  const format = numberFormat(locale, { maximumFractionDigits: 2 })
  return (
    <svg className="ui-scale ui-scale-inset" height="34" aria-hidden="true">
      {limit !== undefined && near !== undefined && near < end && (
        <rect
          className="near"
          x={percent(near)}
          y="20"
          width={percent(Math.min(limit, end) - near)}
          height="9"
        />
      )}
      {limit !== undefined && limit < end && (
        <rect className="over" x={percent(limit)} y="20" width={percent(end - limit)} height="9" />
      )}
      {ticks.map((tick) => (
        <line
          key={tick}
          className={tick % 4 ? 'minor' : undefined}
          x1={percent((tick * step) / 4)}
          x2={percent((tick * step) / 4)}
          y1={tick % 4 ? 24 : 20}
          y2="29"
        />
      ))}
      {numerals.map((numeral) => (
        <text key={numeral} x={percent(numeral)} y="9">
          {format.format(numeral)}
          {numeral === numerals.at(-1) && unit && ` ${unit}`}
        </text>
      ))}
      <line x1="0" x2="100%" y1="29" y2="29" />
      {Number.isFinite(value) && (
        <line className="now" x1={percent(value)} x2={percent(value)} y1="14" y2="32" />
      )}
    </svg>
  )
}
