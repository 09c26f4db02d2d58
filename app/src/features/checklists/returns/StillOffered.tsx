import type { FoundDamage } from '@/core/owned-gear/returns'
import { useRecords } from '@/core/records'
import { isOutOfService } from '@/data/owned-gear'
import { ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'

interface StillOfferedProps {
  /** What the finished return has found. */
  found: readonly FoundDamage[]
  /** Asks in which condition this gear is. */
  onAsk: (gear: readonly FoundDamage[]) => void
}

/** Names own gear that is missing, and about which nobody was asked: a phone without a network has told of it later. */
export function StillOffered({ found, onAsk }: StillOfferedProps) {
  const { t } = useTranslation()
  const titleOf = useGearTitle()
  const gear = useRecords(ownedGear)
  const items = gear.filter((item) => !isOutOfService(item) && !item.units_apart?.length)
  const offered = found.flatMap((damage) => {
    const item = damage.condition === 'missing' && items.find(({ id }) => id === damage.gearId)
    return item ? [{ damage, name: titleOf(item) }] : []
  })
  if (!offered.length) return null
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={() => onAsk(offered.map(({ damage }) => damage))}>
          {t('checklists.return.noteCondition', 'Note condition')}
        </Button>
      }
    >
      {t('checklists.return.stillOffered', 'Missing, but still offered to others: {names}', {
        names: offered.map(({ name }) => name).join(', '),
      })}
    </Notice>
  )
}
