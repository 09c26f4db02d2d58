import { memo } from 'react'
import type { ReturnRow } from '@/data/checklists'
import { camerasOf } from '@/data/projects'
import type { ReturnCondition } from '@/data/records/checklistTemplates'
import { Tapes } from '@/shared/components'
import { ConditionChoice } from '@/shared/components/ConditionChoice'
import { classNames } from '@/shared/utils/classNames'
import './ReturnRowLine.css'

interface ReturnRowLineProps {
  row: ReturnRow
  condition: ReturnCondition | undefined
  /** After the return only missing gear may still be changed: it may turn up. */
  isLocked: boolean
  onSet: (row: ReturnRow, condition: ReturnCondition | undefined) => void
}

export const ReturnRowLine = memo(function ReturnRowLine({
  row,
  condition,
  isLocked,
  onSet,
}: ReturnRowLineProps) {
  const { name, quantity, details, item } = row
  return (
    <li className={classNames('return-row', condition && `is-${condition}`)}>
      <span className="qty">
        {quantity}
        <i>×</i>
      </span>
      <span className="cams">
        <Tapes cameras={camerasOf(item).map(({ index }) => index)} most={3} />
      </span>
      <span className="words">
        <b>{name}</b>
        {details && <small className="muted clip">{details}</small>}
      </span>
      <ConditionChoice
        label={name}
        condition={condition}
        isLocked={isLocked}
        onChange={(next) => onSet(row, next)}
      />
    </li>
  )
})
