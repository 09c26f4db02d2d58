import { ChevronDown, Plus } from 'lucide-react'
import { type CSSProperties, memo, useState } from 'react'
import { amountAt, amountOf, type BudgetSection, lineLabels, sumOf } from '@/data/budget'
import { type Translate, useTranslation } from '@/i18n'
import { IconButton, Menu } from '@/shared/components'
import type { Project } from '@/types'
import { addOwnLine, setPlanned } from '../budgetEdits'
import type { Budget } from '../useBudget'
import { BudgetRow, type BudgetRowProps } from './BudgetRow'

interface BudgetGroupProps {
  budget: Budget
  section: BudgetSection
  openKey: string | null
  isPhone: boolean
  onOpen: (key: string, isNew?: boolean) => void
}

/** "3% of all lines"; an amount speaks for itself. */
function reserveText(t: Translate, { budget = {} }: Project, key: string): string {
  const isShare = key === 'profitMargin' || budget.contingencyMode === 'percent'
  const percent = amountOf(budget[key])
  return isShare && percent ? t('billing.from.share', '{percent}% of all lines', { percent }) : ''
}

/** More than a section usually has, which is one list. */
const longSection = 25
/** The browser draws each part that is near the view as a whole. */
const rowsInPart = 8

function inParts(rows: readonly BudgetRowProps[]): BudgetRowProps[][] {
  const size = rows.length > longSection ? rowsInPart : longSection
  return Array.from({ length: Math.ceil(rows.length / size) }, (_, index) =>
    rows.slice(index * size, (index + 1) * size),
  )
}

const isSame = (a: BudgetRowProps, b: BudgetRowProps | undefined) =>
  (Object.keys(a) as (keyof BudgetRowProps)[]).every((name) => a[name] === b?.[name])

/** Of hundreds of lines a typed figure concerns one: the parts without it are passed over as a whole. */
const Rows = memo(
  ({ rows }: { rows: readonly BudgetRowProps[] }) => (
    <ul style={{ '--rows': rows.length } as CSSProperties}>
      {rows.map((row) => (
        <BudgetRow key={row.lineKey} {...row} />
      ))}
    </ul>
  ),
  (before, after) =>
    before.rows.length === after.rows.length &&
    before.rows.every((row, index) => isSame(row, after.rows[index])),
)

export function BudgetGroup({ budget, section, openKey, isPhone, onOpen }: BudgetGroupProps) {
  const { t } = useTranslation()
  const [isFolded, setIsFolded] = useState(false)
  const { project, suggestions, format } = budget
  const { id, title, items } = section
  const planned = sumOf(items.map((line) => line.budget))
  const actual = sumOf(items.map((line) => line.actual))
  const isReserve = id === 'reserves'
  const labels = isReserve ? {} : lineLabels(t)[id]
  const shown = new Set(items.map(({ key }) => key))
  const hidden = Object.entries(labels).filter(
    ([key]) => !shown.has(key) && key !== 'rental' && amountAt(project.budget ?? {}, key) === undefined,
  )
  const canAdd = id === 'equipment' || id === 'personnel' || id === 'logistics'
  const add = (key: string) => {
    setPlanned(project.id, key, 0)
    onOpen(key)
  }
  return (
    <section className="budget-group" aria-label={title}>
      <div className="budget-row head">
        <span className="name">
          <button
            type="button"
            className="ui-fold"
            aria-expanded={!isFolded}
            onClick={() => setIsFolded(!isFolded)}
          >
            <ChevronDown />
            <b>{title}</b>
          </button>
          {canAdd && (
            <Menu
              align="start"
              trigger={
                <IconButton
                  data-edits
                  icon={Plus}
                  label={t('billing.addTo', 'Add line to {section}', { section: title })}
                />
              }
              items={[
                ...hidden.map(([key, label]) => ({ label, onSelect: () => add(key) })),
                hidden.length > 0 && 'line',
                {
                  label: t('billing.line.own', 'Own line'),
                  icon: Plus,
                  onSelect: () => onOpen(addOwnLine(project.id, id), true),
                },
              ]}
            />
          )}
        </span>
        <span className="from" />
        <b className="sum">{format(planned)}</b>
        <b className="sum spent">{isReserve ? '' : format(actual)}</b>
        <span />
        <b className="sum left">{isReserve ? '' : format(planned - actual)}</b>
      </div>
      {!isFolded && (
        <div>
          {inParts(
            items.map(({ key, label, budget: amount, actual: spent, color, isComputed }): BudgetRowProps => {
              const { plan, actual: known, elsewhere, crewWithout } = suggestions.get(key) ?? {}
              const isTaken = plan?.total === amount
              const wasTaken = project.billingSettings?.taken?.[key] === amount
              const isOpen = !isComputed && !isTaken && (!amount || wasTaken)
              // A quote may plan what the project itself can't reckon.
              const source = plan?.from ?? t('billing.from.taken', 'Taken over')
              return {
                projectId: project.id,
                lineKey: key,
                label,
                planned: amount,
                actual: spent,
                color,
                isComputed,
                isReserve,
                from: isReserve ? reserveText(t, project, key) : isTaken || wasTaken ? source : undefined,
                elsewhere,
                proposed: isOpen ? plan?.total : undefined,
                // The open line offers it below its fields.
                known: known && known.total > spent && key !== openKey ? known.total : undefined,
                crewWithout,
                isOpen: key === openKey,
                isPhone,
                onOpen,
              }
            }),
          ).map((rows, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a part is its place; its rows have keys of their own
            <Rows key={index} rows={rows} />
          ))}
        </div>
      )}
    </section>
  )
}
