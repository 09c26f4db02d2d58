import { type FoundDamage, withoutReported } from '@/core/owned-gear/returns'
import { useRecords } from '@/core/records'
import { isOutOfService } from '@/data/owned-gear'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'

interface StillOfferedProps {
  projectId: string
  /** What the finished return has found. */
  found: readonly FoundDamage[]
  /** Asks in which condition this gear is. */
  onAsk: (gear: readonly FoundDamage[]) => void
}

/** Names own gear that is missing, and about which nobody was asked: a phone without a network has told of it later. */
export function StillOffered({ projectId, found, onAsk }: StillOfferedProps) {
  const { t } = useTranslation()
  const titleOf = useGearTitle()
  const gear = useRecords(ownedGear)
  // Units that another job has lost say nothing of this one. Its sub-rentals may have asked before.
  const rentals = useRecords(rentalTransactions).filter((rental) => rental.linked_project_id === projectId)
  const returns = [projectId, ...rentals.map(({ id }) => id)]
  const isAnswered = ({ units_apart = [] }: OwnedGearItem) =>
    units_apart.some(({ since }) => returns.includes(since.split(' ')[0] ?? ''))
  const items = gear.filter((item) => !isOutOfService(item) && !isAnswered(item))
  const offered = withoutReported(projectId, found).flatMap((damage) => {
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
