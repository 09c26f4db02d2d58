import type { Translate } from '@/i18n'
import { AttentionCount } from '@/shared/components/AttentionCount'

/** How many invoices are due for their next letter; nothing where none is. */
export const DunningDueBadge = ({ count = 0, t }: { count?: number; t: Translate }) => (
  <AttentionCount
    count={count}
    label={t('accounting.dunningWorklist.badge', '{n} due for a Mahnung', { n: count })}
  />
)
