import { type FoundDamage, setConditionAfter } from '@/core/owned-gear/returns'
import { getRecord } from '@/core/records'
import { conditionOf, countUnits, gearConditions } from '@/data/owned-gear'
import { type GearCondition, type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { Checkbox } from './Checkbox'
import { FormDialog } from './FormDialog'
import { conditionLabel } from './gearStateWords'
import { Select } from './Select'

interface GearConditionDialogProps {
  /** The return or repair after which this is asked. */
  returnId: string
  found: readonly FoundDamage[]
  /** The gear was whole before; a repair asks too. */
  isNewDamage?: boolean
  onClose: () => void
}

/** Asks in which condition own gear is after a return: until somebody says so, the next quote offers it as before. */
export function GearConditionDialog({
  returnId,
  found,
  isNewDamage = false,
  onClose,
}: GearConditionDialogProps) {
  const { t } = useTranslation()
  const titleOf = useGearTitle()
  const items = found.flatMap(({ gearId, condition }) => {
    const item = getRecord(ownedGear, gearId)
    // Where one of several units is missing, the others are still there.
    const isOnlyOne = item && countUnits(item) === 1
    // An item has one condition for all its units, so that of several only a person can say it.
    const isBroken =
      isNewDamage && condition === 'damaged' && isOnlyOne && conditionOf(item) !== 'out-of-service'
    return item ? [{ item, mayBeLost: condition === 'missing' && isOnlyOne, isBroken }] : []
  })
  const form = useDraft(
    {
      conditions: Object.fromEntries(
        items.map(({ item, isBroken }) => [item.id, isBroken ? 'damaged' : conditionOf(item)]),
      ) as Record<string, GearCondition>,
      lost: Object.fromEntries(items.map(({ item, mayBeLost }) => [item.id, mayBeLost])),
    },
    {
      name: null,
      save: (_, { conditions, lost }) => {
        setConditionAfter(
          returnId,
          items.map(({ item }) => ({
            gearId: item.id,
            to: conditions[item.id] ?? conditionOf(item),
            isLost: !!lost[item.id],
          })),
        )
      },
    },
  )
  const { conditions, lost } = form.values
  // An item has one condition for all its units.
  const labelOf = (item: OwnedGearItem) => {
    const units = countUnits(item)
    return units > 1 ? `${units}× ${titleOf(item)}` : titleOf(item)
  }
  return (
    <FormDialog
      form={form}
      title={t('ownedGear.after.title', 'In which condition is it now?')}
      description={t('ownedGear.after.text', 'What is out of service or lost is offered to nobody.')}
      onClose={onClose}
    >
      {items.map(({ item, mayBeLost }) => (
        <div key={item.id}>
          <Select
            label={labelOf(item)}
            value={conditions[item.id] ?? conditionOf(item)}
            onChange={(to) => form.set((now) => ({ conditions: { ...now.conditions, [item.id]: to } }))}
            options={gearConditions.map((value) => ({ value, label: conditionLabel(t, value) }))}
          />
          {mayBeLost && (
            <Checkbox
              checked={!!lost[item.id]}
              onChange={(isLost) => form.set((now) => ({ lost: { ...now.lost, [item.id]: isLost } }))}
            >
              {t('ownedGear.after.lost', 'It is lost')}
            </Checkbox>
          )}
        </div>
      ))}
    </FormDialog>
  )
}
