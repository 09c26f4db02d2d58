import { OctagonAlert } from 'lucide-react'
import { memo } from 'react'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { removeLine, renameOwnLine, setPlanned, takePlanned } from '../budgetEdits'
import { FieldPair } from '../FieldPair'
import { ResultLine } from '../ResultLine'
import type { Suggestion } from '../suggestions'
import type { Budget } from '../useBudget'
import { useSpent } from '../useSpent'
import { CateringFields } from './CateringFields'
import { HouseFields } from './HouseFields'
import { OvertimeFields } from './OvertimeFields'
import { PurchaseFields } from './PurchaseFields'
import { ReserveFields } from './ReserveFields'
import { TransportFields } from './TransportFields'
import './LineDetails.css'

interface LineDetailsProps {
  budget: Budget
  lineKey: string
  /** On phones the amounts are typed here, not in the table. */
  isPhone?: boolean
  /** Just added: its name comes first. */
  isNew?: boolean
  onRemoved: () => void
}

/** Where the figure of a line comes from, and what would be a better one. */
export const LineDetails = memo(function LineDetails({
  budget,
  lineKey,
  isPhone = false,
  isNew = false,
  onRemoved,
}: LineDetailsProps) {
  const { t } = useTranslation()
  const { project, sections, suggestions, format, currency } = budget
  const { plan, actual: spent, crewWithout } = suggestions.get(lineKey) ?? {}
  const enterSpent = useSpent(project.id, lineKey, crewWithout)
  const line = sections.flatMap(({ items }) => items).find(({ key }) => key === lineKey)
  if (!line) return null
  const { label, budget: planned, actual, isComputed } = line
  const isOwn = lineKey.startsWith('custom_')
  const over = actual - planned
  const money = (amount: number) => `${format(amount)} ${currency}`
  const Fields = fieldsFor(lineKey)
  return (
    <>
      {planned > 0 && over > 0 && (
        <p className="budget-over">
          <OctagonAlert aria-hidden="true" />
          <span>
            <b>{t('billing.over', '{line} is {amount} over', { line: label, amount: money(over) })}</b>
            {t('billing.overText', '{spent} of {planned} spent.', {
              spent: money(actual),
              planned: money(planned),
            })}
          </span>
        </p>
      )}
      {!isPhone && <h3>{label}</h3>}
      {isOwn && (
        <TextField
          label={t('billing.lineName', 'Name')}
          value={project.budget?.customLines?.find(({ id }) => `custom_${id}` === lineKey)?.label ?? ''}
          placeholder={t('billing.lineNameExample', 'Boat and skipper')}
          onChange={(name) => renameOwnLine(project.id, lineKey, name)}
          autoComplete="off"
          autoFocus={isNew}
        />
      )}
      {isPhone && lineKey !== 'contingency' && lineKey !== 'profitMargin' && (
        <FieldPair>
          {!isComputed && (
            <AmountField
              label={t('billing.planned', 'Planned')}
              suffix={currency}
              value={planned || null}
              onChange={(amount) => setPlanned(project.id, lineKey, amount)}
            />
          )}
          <AmountField
            label={t('billing.spent', 'Spent')}
            suffix={currency}
            value={actual || null}
            onChange={enterSpent}
          />
        </FieldPair>
      )}
      {Fields && <Fields budget={budget} lineKey={lineKey} />}
      {plan && !isComputed && (
        <Proposal
          suggestion={plan}
          isTaken={plan.total === planned}
          money={money}
          label={t('billing.use', 'Use {amount}', { amount: money(plan.total) })}
          onUse={() => takePlanned(project.id, lineKey, plan.total)}
        />
      )}
      {spent && spent.total !== actual && (
        <Proposal
          suggestion={plan?.items === spent.items ? { ...spent, items: [] } : spent}
          isTaken={false}
          money={money}
          label={t('billing.enterSpent', 'Enter {amount} as spent', { amount: money(spent.total) })}
          onUse={() => enterSpent(spent.total)}
        />
      )}
      {!plan && !spent && !Fields && !isOwn && (
        <p className="muted">
          {t('billing.noSource', 'Nothing in the project gives this figure. Type what you expect to spend.')}
        </p>
      )}
      {isOwn && (
        <DeleteButton
          label={t('billing.removeLine', 'Remove line')}
          onDelete={() => {
            onRemoved()
            removeLine(project.id, lineKey)
          }}
        />
      )}
    </>
  )
})

function fieldsFor(lineKey: string) {
  if (/^(rental|shared)_/.test(lineKey)) return HouseFields
  if (lineKey === 'purchase') return PurchaseFields
  if (lineKey === 'catering') return CateringFields
  if (lineKey === 'transport') return TransportFields
  if (lineKey === 'overtime') return OvertimeFields
  return lineKey === 'contingency' || lineKey === 'profitMargin' ? ReserveFields : null
}

interface ProposalProps {
  suggestion: Suggestion
  isTaken: boolean
  money: (amount: number) => string
  label: string
  onUse: () => void
}

function Proposal({ suggestion: { total, from, items }, isTaken, money, label, onUse }: ProposalProps) {
  return (
    <div className="budget-proposal">
      {items.length > 0 && (
        <dl>
          {items.map((item, index) => (
            // Two people can have one name and one role.
            // biome-ignore lint/suspicious/noArrayIndexKey: the list is only shown
            <div key={index}>
              <dt>{item.label}</dt>
              <dd>{money(item.value)}</dd>
            </div>
          ))}
        </dl>
      )}
      <ResultLine label={from}>{money(total)}</ResultLine>
      {!isTaken && (
        <Button data-edits onClick={onUse}>
          {label}
        </Button>
      )}
    </div>
  )
}
