import { memo } from 'react'
import type { ReturnRow } from '@/data/checklists'
import { camerasOf } from '@/data/projects'
import type { ReturnCondition } from '@/data/records/checklistTemplates'
import { useTranslation } from '@/i18n'
import { Stepper, Tapes } from '@/shared/components'
import { ConditionChoice, conditionName } from '@/shared/components/ConditionChoice'
import { classNames } from '@/shared/utils/classNames'
import { formatQuantity } from '@/shared/utils/quantity'
import './ReturnRowLine.css'

interface ReturnRowLineProps {
  row: ReturnRow
  condition: ReturnCondition | undefined
  /** How many units are broken or missing. */
  count: number
  /** What is on an invoice already says how many. */
  isCountLocked: boolean
  /** After the return only missing gear may still be changed: it may turn up. */
  isLocked: boolean
  onSet: (row: ReturnRow, condition: ReturnCondition | undefined, count?: number) => void
}

export const ReturnRowLine = memo(function ReturnRowLine({
  row,
  condition,
  count,
  isCountLocked,
  isLocked,
  onSet,
}: ReturnRowLineProps) {
  const { t } = useTranslation()
  const { name, quantity, details, item } = row
  return (
    <li className={classNames('return-row', condition && `is-${condition}`)}>
      <span className="qty">
        {formatQuantity(quantity)}
        <i>×</i>
      </span>
      <span className="cams">
        <Tapes cameras={camerasOf(item).map(({ index }) => index)} most={3} />
      </span>
      <span className="words">
        <b>{name}</b>
        {details && <small className="muted clip">{details}</small>}
      </span>
      {condition && condition !== 'ok' && quantity > 1 && (
        <span className="how-many">
          <Stepper
            aria-label={`${name}: ${conditionName(t, condition)}`}
            value={count}
            max={quantity}
            disabled={isLocked || isCountLocked}
            onChange={(next) => onSet(row, condition, next)}
          />
          <small className="muted">
            {t('checklists.of', 'of {total}', { total: formatQuantity(quantity) })}
          </small>
        </span>
      )}
      <ConditionChoice
        label={name}
        condition={condition}
        isLocked={isLocked}
        onChange={(next) => onSet(row, next, condition && condition !== 'ok' ? count : undefined)}
      />
    </li>
  )
})
