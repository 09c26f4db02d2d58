import './ScheduleStrip.css'

export type ScheduleDay = 'shoot' | 'short' | 'off'

interface ScheduleStripProps {
  /** One entry per calendar day: shooting, a short day such as prep or return, or neither. */
  days: readonly ScheduleDay[]
  /** Position of today; below 0 nothing has begun, past the end everything is over. */
  today?: number
  /** What the strip shows, such as "Day 13 of 40"; leave it out where that stands beside it. */
  label?: string
}

const pitch = 5

/** A tick per day at one pitch everywhere, so that length is duration. */
export function ScheduleStrip({ days, today = -1, label }: ScheduleStripProps) {
  const width = days.length * pitch
  const isInside = today >= 0 && today < days.length
  const now = today * pitch + 1
  const strip = (
    <svg className="ui-schedule" width={width} height="15" aria-hidden="true">
      {days.map(
        (day, index) =>
          day !== 'off' && (
            <rect
              // biome-ignore lint/suspicious/noArrayIndexKey: a day is its position
              key={index}
              className={index < today ? 'past' : undefined}
              x={index * pitch + 1.25}
              y={day === 'shoot' ? 0 : 7.7}
              width="2.5"
              height={day === 'shoot' ? 14 : 6.3}
            />
          ),
      )}
      <rect y="14" width={width} height="1" />
      {isInside && (
        <g className="now">
          <rect x={now} y="-3" width="3" height="18" />
          <path d={`M${now - 3} -6h9l-4.5 6z`} />
        </g>
      )}
    </svg>
  )
  return label ? (
    <span role="img" aria-label={label}>
      {strip}
    </span>
  ) : (
    strip
  )
}
