import { useTranslation } from '@/i18n'

const bar = 5
const gap = 2
const height = 14

interface UseChartProps {
  months: readonly number[] | undefined
  /** In how many projects the item is, coming ones included. */
  planned: number
}

/** In how many projects an item is, and was used month by month; nothing where it was in none. */
export function UseChart({ months = [], planned }: UseChartProps) {
  const { tPlural } = useTranslation()
  const total = months.reduce((sum, count) => sum + count, 0)
  if (!total && !planned) return null
  const most = Math.max(1, ...months)
  const inProjects = tPlural('ownedGear.inProjects', planned, {
    one: 'In {count} project',
    other: 'In {count} projects',
  })
  const text = [
    inProjects,
    tPlural('ownedGear.used', total, {
      one: 'Used in {count} project (last 6 months)',
      other: 'Used in {count} projects (last 6 months)',
    }),
  ].join('. ')
  return (
    <>
      <span className="use-chart desk" title={text}>
        {months.length > 0 && (
          <svg width={months.length * (bar + gap) - gap} height={height} role="img" aria-label={text}>
            {months.map((count, index) => {
              const size = count ? Math.max(3, (count / most) * (height - 2)) : 1
              return (
                <rect
                  // biome-ignore lint/suspicious/noArrayIndexKey: a bar is its month
                  key={index}
                  className={count ? 'is-used' : undefined}
                  x={index * (bar + gap)}
                  y={height - size}
                  width={bar}
                  height={size}
                  rx={count ? 1 : 0}
                />
              )
            })}
          </svg>
        )}
        {planned}
      </span>
      {/* Phones have no head above the column that would say what the number is. */}
      {planned > 0 && <span className="phone">{inProjects}</span>}
    </>
  )
}
