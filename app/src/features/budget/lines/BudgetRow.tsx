import { roundMoney } from '@common/money'
import { ChevronRight, Link2 } from 'lucide-react'
import { type CSSProperties, memo } from 'react'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { useTranslation } from '@/i18n'
import { AmountField } from '@/shared/components/AmountField'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { classNames } from '@/shared/utils/classNames'
import { formatAmount } from '@/shared/utils/readAmount'
import { setPlanned, takePlanned } from '../budgetEdits'
import { useSpent } from '../useSpent'
import './BudgetRow.css'

export interface BudgetRowProps {
  projectId: string
  lineKey: string
  label: string
  planned: number
  actual: number
  color?: string
  isComputed?: boolean
  /** The line is a reserve, which nobody spends as such. */
  isReserve?: boolean
  /** Where the planned amount comes from, if it is the proposed one. */
  from?: string
  /** What was agreed or spent in other money. */
  elsewhere?: string | undefined
  /** An amount that waits to be taken over. */
  proposed?: number
  /** What was booked or worked, where that is more than what was entered. */
  known?: number
  crewWithout?: number
  isOpen: boolean
  isPhone: boolean
  onOpen: (key: string) => void
}

/** One line of the plan. Its parts are plain values, so that typing draws only the row that changes. */
export const BudgetRow = memo(function BudgetRow({
  projectId,
  lineKey,
  label,
  planned,
  actual,
  color,
  isComputed,
  isReserve = false,
  from,
  elsewhere = '',
  proposed,
  known,
  crewWithout,
  isOpen,
  isPhone,
  onOpen,
}: BudgetRowProps) {
  const { t, locale } = useTranslation()
  const enterSpent = useSpent(projectId, lineKey, crewWithout)
  const format = (amount: number) => formatAmount(amount, locale)
  const left = roundMoney(planned - actual)
  const isOver = left < 0 && planned > 0
  const source = [from ?? (planned ? t('billing.typed', 'Typed') : ''), elsewhere].filter(Boolean).join(', ')
  const use = proposed === undefined ? '' : t('billing.use', 'Use {amount}', { amount: format(proposed) })
  // An open line offers it among its details.
  const spend =
    known === undefined || (isOpen && !isPhone)
      ? ''
      : t('billing.enterSpent', 'Enter {amount} as spent', { amount: format(known) })
  const note = use || spend ? elsewhere : source
  const name = (
    <>
      {color && <i className="dot" style={{ background: color } as CSSProperties} />}
      <span className="clip">{label}</span>
    </>
  )
  if (isPhone) {
    return (
      <li>
        <button type="button" className="budget-line" onClick={() => onOpen(lineKey)}>
          <span className="what">
            <b>{name}</b>
            <small className="muted clip">
              {use || spend ? [use, spend, elsewhere].filter(Boolean).join(' · ') : source}
            </small>
          </span>
          {planned || actual ? (
            <span className="sums">
              <b className={isOver ? 'err' : undefined}>{format(isReserve ? planned : actual)}</b>
              {!isReserve && (
                <small className="muted">{t('billing.of', 'of {amount}', { amount: format(planned) })}</small>
              )}
            </span>
          ) : (
            <span className="muted">–</span>
          )}
          <ChevronRight />
        </button>
      </li>
    )
  }
  const openHere = () => onOpen(lineKey)
  return (
    <li>
      <CoEdited id={entityIds.budgetLine(lineKey)}>
        <div className="budget-row" aria-current={isOpen || undefined}>
          <button type="button" className="name" onClick={openHere}>
            {name}
          </button>
          <span className="from muted" title={source}>
            {!use && !spend && from && <Link2 aria-hidden="true" />}
            {proposed !== undefined && (
              <button
                data-edits
                type="button"
                className="ui-button quiet small"
                onClick={() => takePlanned(projectId, lineKey, proposed)}
              >
                {use}
              </button>
            )}
            {spend && known !== undefined && (
              <button
                data-edits
                type="button"
                className="ui-button quiet small"
                onClick={() => enterSpent(known)}
              >
                {spend}
              </button>
            )}
            {note && <span className="clip">{note}</span>}
          </span>
          {isComputed ? (
            <span className="sum">{planned ? format(planned) : '–'}</span>
          ) : (
            <AmountField
              aria-label={t('billing.plannedFor', 'Planned: {line}', { line: label })}
              value={planned || null}
              placeholder="–"
              onFocus={openHere}
              onChange={(amount) => setPlanned(projectId, lineKey, amount)}
            />
          )}
          {isReserve ? (
            <span />
          ) : (
            <AmountField
              className={isOver ? 'actual is-over' : 'actual'}
              aria-label={t('billing.spentFor', 'Spent: {line}', { line: label })}
              value={actual || null}
              placeholder="–"
              onFocus={openHere}
              onChange={enterSpent}
            />
          )}
          <span className={classNames('bar', isOver && 'is-over')} aria-hidden="true">
            {planned > 0 && !isReserve && (
              <i style={{ width: `${Math.min(100, (actual / planned) * 100)}%` }} />
            )}
          </span>
          <span className={classNames('sum left', isOver && 'err')}>
            {(planned || actual) && !isReserve ? format(left) : ''}
          </span>
        </div>
      </CoEdited>
    </li>
  )
})
