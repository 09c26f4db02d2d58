import { memo } from 'react'
import type { ReturnRow } from '@/data/checklists'
import { camerasOf } from '@/data/projects'
import { type ReturnCondition, returnConditions } from '@/data/records/checklistTemplates'
import type { Translate } from '@/i18n'
import { useTranslation } from '@/i18n'
import { Tapes } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import './ReturnRowLine.css'

export const conditionName = (t: Translate, condition: ReturnCondition): string =>
  ({
    ok: t('checklists.return.ok', 'OK'),
    damaged: t('checklists.return.damaged', 'Damaged'),
    missing: t('checklists.return.missing', 'Missing'),
  })[condition]

interface ReturnRowLineProps {
  row: ReturnRow
  condition: ReturnCondition | undefined
  /** After the return only what was missing may still turn up. */
  isLocked: boolean
  onSet: (row: ReturnRow, condition: ReturnCondition | undefined) => void
}

export const ReturnRowLine = memo(function ReturnRowLine({
  row,
  condition,
  isLocked,
  onSet,
}: ReturnRowLineProps) {
  const { t } = useTranslation()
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
      <fieldset disabled={isLocked}>
        <legend className="sr-only">{name}</legend>
        {returnConditions.map((option) => (
          <button
            key={option}
            type="button"
            aria-pressed={condition === option}
            // A second press takes back a slip of the finger.
            onClick={() => onSet(row, condition === option ? undefined : option)}
          >
            {conditionName(t, option)}
          </button>
        ))}
      </fieldset>
    </li>
  )
})
