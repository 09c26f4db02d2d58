import { useState } from 'react'
import { type AskedGear, type FoundDamage, listAskedGear, setConditionAfter } from '@/core/owned-gear/returns'
import { conditionOf, countUnits, gearConditions } from '@/data/owned-gear'
import type { GearCondition } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { Checkbox } from './Checkbox'
import { FormDialog } from './FormDialog'
import { conditionLabel } from './gearStateWords'
import { Select } from './Select'
import { Stepper } from './Stepper'
import './GearConditionDialog.css'

interface GearConditionDialogProps {
  /** The return or repair after which this is asked. */
  returnId: string
  found: readonly FoundDamage[]
  /** The gear was whole before; a repair asks too. */
  isNewDamage?: boolean
  onClose: () => void
}

interface Answer {
  condition: GearCondition
  isLost: boolean
  /** The serial number of the unit that is meant; "" where it has none. */
  serial: string
  count: number
}

/** Where one of several units is missing, the others are still there: only of known ones can it be said. */
const isKnown = ({ item, units }: AskedGear) => !!units || countUnits(item) === 1

function firstAnswer(asked: AskedGear, isNewDamage: boolean): Answer {
  const { item, damage, units } = asked
  const now = conditionOf(item)
  const isBroken = isKnown(asked) && damage.condition === 'damaged' && now !== 'out-of-service'
  const broken = damage.isDestroyed ? 'out-of-service' : 'damaged'
  return {
    condition: isBroken && isNewDamage ? broken : now,
    isLost: isKnown(asked) && damage.condition === 'missing',
    serial: units?.serials[0] ?? '',
    count: units?.count ?? countUnits(item),
  }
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
  const [asked] = useState(() => listAskedGear(found))
  const [first] = useState(() => ({
    answers: Object.fromEntries(asked.map((one) => [one.key, firstAnswer(one, isNewDamage)])),
  }))
  const form = useDraft(first, {
    name: null,
    save: (_, { answers }) => {
      setConditionAfter(
        returnId,
        asked.flatMap(({ key, item, units }) => {
          const answer = answers[key]
          if (!answer) return []
          const { condition: to, isLost, serial, count } = answer
          const chosen = units && { ...units, key, count, serials: serial ? [serial] : [] }
          return [{ gearId: item.id, to, isLost, ...(chosen && { units: chosen }) }]
        }),
      )
    },
  })
  const { answers } = form.values
  const answer = (key: string, change: Partial<Answer>) =>
    form.set((now) => {
      const before = now.answers[key]
      return before ? { answers: { ...now.answers, [key]: { ...before, ...change } } } : {}
    })
  const labelOf = ({ key, item, units, choices }: AskedGear) => {
    const [serial] = choices ? [] : (units?.serials ?? [])
    const count = answers[key]?.count ?? 1
    return [count > 1 ? `${count}× ${titleOf(item)}` : titleOf(item), serial].filter(Boolean).join(', ')
  }
  return (
    <FormDialog
      form={form}
      title={t('ownedGear.after.title', 'In which condition is it now?')}
      description={t('ownedGear.after.text', 'What is out of service or lost is offered to nobody.')}
      onClose={onClose}
    >
      {asked.map((one) => {
        const { condition, isLost, serial, count } = answers[one.key] ?? firstAnswer(one, isNewDamage)
        return (
          <div key={one.key} className="gear-after">
            <Select
              label={labelOf(one)}
              value={condition}
              onChange={(next) => answer(one.key, { condition: next })}
              options={gearConditions.map((value) => ({ value, label: conditionLabel(t, value) }))}
            />
            {one.choices && (
              <Select
                label={t('ownedGear.after.which', 'Which one is it?')}
                value={serial}
                onChange={(next) => answer(one.key, { serial: next })}
                options={one.choices.map((value) => ({ value, label: value }))}
              />
            )}
            {one.most && (
              <Stepper
                label={t('ownedGear.after.howMany', 'How many of them?')}
                value={count}
                max={one.most}
                onChange={(next) => answer(one.key, { count: next })}
              />
            )}
            {one.damage.condition === 'missing' && isKnown(one) && (
              <Checkbox checked={isLost} onChange={(next) => answer(one.key, { isLost: next })}>
                {t('ownedGear.after.lost', 'It is lost')}
              </Checkbox>
            )}
          </div>
        )
      })}
    </FormDialog>
  )
}
