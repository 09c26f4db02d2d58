import type { Translate } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'
import type { GearItem } from '@/types'
import { formatFieldValue } from './formatFieldValue'

/** The days on which time tracking counts a row as used. */
const daysOfUse = ({ usageDates = [], _ttUsage = {} }: GearItem): string[] =>
  [...new Set([...usageDates, ...Object.values(_ttUsage).flat()])].sort()

/** Where a row comes from, and when it is used. */
export function ItemFacts({ item, t }: { item: GearItem; t: Translate }) {
  const facts: [label: string, value: unknown][] = [
    [t('items.edit.rule', 'Added by rule'), item.addedByRuleName],
    [t('items.edit.gearSet', 'Gear set'), item._gearSetName],
    [t('items.edit.usageDates', 'Days of use'), daysOfUse(item).map(formatDate)],
  ]
  const shown = facts.filter(([, value]) => formatFieldValue(value) !== '—')
  if (!shown.length) return null
  return (
    <dl className="edit-facts">
      {shown.map(([label, value]) => (
        <div key={label}>
          <dt className="muted">{label}</dt>
          <dd>{formatFieldValue(value)}</dd>
        </div>
      ))}
    </dl>
  )
}
