import { ReceiptText } from 'lucide-react'
import { useProjectAccess } from '@/core/collab'
import { isBillable, type ReturnRow } from '@/data/checklists'
import type { ReturnCondition } from '@/data/records/checklistTemplates'
import { useTranslation } from '@/i18n'
import { Badge, Button, ProgressBar } from '@/shared/components'
import { conditionName } from '@/shared/components/ConditionChoice'
import { useMissingItems } from '@/shared/hooks/projects/useMissingItems'
import { formatQuantity } from '@/shared/utils/quantity'
import { DamageLink } from './DamageLink'
import { MissingItemDayBadge } from './MissingItemDayBadge'
import './ReturnSummary.css'

interface ReturnSummaryProps {
  projectId: string
  rows: readonly ReturnRow[]
  conditions: ReadonlyMap<string, ReturnCondition | undefined>
  isFinalized: boolean
  /** Missing rows that an invoice bills. */
  invoiced: ReadonlySet<string>
  onInvoice: () => void
  houseName: (row: ReturnRow) => string
}

const problems = ['missing', 'damaged'] as const

/** How much is back, and what is not or not whole. */
export function ReturnSummary({
  projectId,
  rows,
  conditions,
  isFinalized,
  invoiced,
  onInvoice,
  houseName,
}: ReturnSummaryProps) {
  const { t } = useTranslation()
  const { canViewBudget } = useProjectAccess(projectId)
  const days = new Map(useMissingItems([projectId]).map(({ rowId, dayCount }) => [rowId, dayCount]))
  const checked = rows.filter(({ id }) => conditions.get(id)).length
  const title = t('checklists.return.checkedIn', 'Checked in')
  return (
    <>
      <div className="ui-card">
        <span className="caps">{title}</span>
        <div className="huge">
          {checked}
          <small> {t('checklists.of', 'of {total}', { total: rows.length })}</small>
        </div>
        <ProgressBar value={rows.length ? checked / rows.length : 0} label={title} />
      </div>
      {problems.map((condition) => {
        const found = rows.filter(({ id }) => conditions.get(id) === condition)
        if (!found.length) return null
        return (
          <div key={condition} className="ui-card return-problems">
            <div className="line">
              <h3 className="grow">{conditionName(t, condition)}</h3>
              <b className="text-warning">{found.length}</b>
            </div>
            <ul>
              {found.map((row) => {
                const day = condition === 'missing' ? days.get(row.id) : undefined
                return (
                  <li key={row.id}>
                    <span className="grow">
                      {formatQuantity(row.quantity)}× {row.name}
                      <small className="muted">{houseName(row)}</small>
                    </span>
                    <DamageLink {...{ projectId, row, condition }} owner={houseName(row)} />
                    {day && <MissingItemDayBadge itemName={row.name} dayCount={day} />}
                    {condition === 'missing' && invoiced.has(row.id) && (
                      <Badge>{t('checklists.lost.billed', 'Billed')}</Badge>
                    )}
                  </li>
                )
              })}
            </ul>
            {condition === 'missing' &&
              isFinalized &&
              canViewBudget &&
              found.some((row) => isBillable(row) && !invoiced.has(row.id)) && (
                <Button icon={ReceiptText} onClick={onInvoice}>
                  {t('checklists.lost.title', 'Invoice what is missing')}
                </Button>
              )}
          </div>
        )
      })}
      {!isFinalized && (
        <p className="secondary return-hint">
          {t(
            'checklists.return.hint',
            'Once the return is finalized, the days of missing items are counted. A reminder comes on day 7.',
          )}
        </p>
      )}
    </>
  )
}
