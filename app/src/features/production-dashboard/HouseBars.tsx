import type { HouseSpend } from '@/data/analytics'
import { useMoney } from './useMoney'
import './HouseBars.css'

/** The rental houses with what they cost, the longest bar first. */
export function HouseBars({ houses }: { houses: readonly Pick<HouseSpend, 'name' | 'spend'>[] }) {
  const { money } = useMoney()
  const highest = Math.max(...houses.map(({ spend }) => spend), 1)
  return (
    <ul className="house-bars">
      {houses.map(({ name, spend }) => (
        <li key={name}>
          <span className="clip">{name}</span>
          <span className="track" aria-hidden="true">
            <i style={{ width: `${(spend / highest) * 100}%` }} />
          </span>
          <b>{money(spend)}</b>
        </li>
      ))}
    </ul>
  )
}
