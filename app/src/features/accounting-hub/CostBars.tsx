/*
 * Lists cost groups as rows holding a label, an amount and a bar scaled against the biggest amount
 * in the list.
 */
import type { CostGroup } from '@/data/accounting/overview'
import { useTranslation } from '@/i18n'
import { formatSum } from '@/shared/utils/readAmount'
import './CostBars.css'

/** What money went for, each beside the largest. */
export function CostBars({ groups }: { groups: readonly CostGroup[] }) {
  const { locale } = useTranslation()
  // The floor of 1 prevents division by zero when groups are empty or all zero. Amounts of 200 and
  // 50 give widths of 100% and 25%.
  const largest = Math.max(1, ...groups.map(({ amount }) => amount))
  return (
    <ul className="cost-bars">
      {groups.map(({ id, label, amount }) => (
        <li key={id}>
          <span className="clip">{label}</span>
          <b>{formatSum(amount, locale)}</b>
          <i style={{ width: `${(Math.max(0, amount) / largest) * 100}%` }} />
        </li>
      ))}
    </ul>
  )
}
