/*
 * Turns a gear list hit into a small badge whose tone, icon and text depend on its scope and
 * quantity.
 */
import { CalendarDays, Check } from 'lucide-react'
import { categoryDisplayName, type GearListHit } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'

/** Says that a device is on the gear list already, and how many of it. */
export function GearListBadge({ hit }: { hit: GearListHit }) {
  const { t } = useTranslation()
  const { scope, quantity, categoryName } = hit
  // The temporary scope goes before the quantity: a temporary hit of 3 reads as temp gear without
  // a number. Otherwise the number shows from 2 on, and a quantity of 1 just reads as in the list.
  const isTemporary = scope === 'temporary'
  return (
    <Badge
      tone={isTemporary ? 'warning' : 'success'}
      title={
        categoryName &&
        t('plan.gearBadgeTitle', 'On the gear list under "{category}"', {
          category: categoryDisplayName(t, categoryName),
        })
      }
    >
      {isTemporary ? <CalendarDays /> : <Check />}
      {isTemporary
        ? t('plan.gearBadgeTemp', 'Temp gear')
        : quantity > 1
          ? t('plan.gearBadgeQty', 'In list ×{count}', { count: quantity })
          : t('plan.gearBadgeIn', 'In list')}
    </Badge>
  )
}
