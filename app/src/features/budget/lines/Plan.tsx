import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { BudgetSectionsManager } from '../BudgetSectionsManager'
import { setBudget } from '../budgetEdits'
import { useLiveBudget } from '../LiveBudget'
import type { Budget } from '../useBudget'
import { BudgetGroup } from './BudgetGroup'

interface PlanProps {
  budget: Budget
  openKey: string | null
  isPhone: boolean
  onOpen: (key: string, isNew?: boolean) => void
}

function TotalRow() {
  const { t } = useTranslation()
  const { totals, format } = useLiveBudget()
  return (
    <div className="budget-row total">
      <b className="name">{t('billing.total', 'Total')}</b>
      <span className="from" />
      <b className="sum">{format(totals.budgetTotal)}</b>
      <b className="sum spent">{format(totals.actualTotal)}</b>
      <span />
      <b className={classNames('sum left', totals.netResult < 0 && 'err')}>{format(totals.netResult)}</b>
    </div>
  )
}

/** All lines of the budget with their sums. */
export function Plan({ budget, openKey, isPhone, onOpen }: PlanProps) {
  const { t } = useTranslation()
  const { project, sections, currency } = budget
  const enabled = project.budget?.sectionsEnabled ?? {}
  return (
    <div className="ui-card budget-plan">
      <div className="budget-row caption muted desk" aria-hidden="true">
        <span className="name">{t('billing.net', '{currency}, net', { currency })}</span>
        <span className="from">{t('billing.plannedFrom', 'Planned from')}</span>
        <span className="sum">{t('billing.planned', 'Planned')}</span>
        <span className="sum">{t('billing.spent', 'Spent')}</span>
        <span />
        <span className="sum left">{t('billing.leftShort', 'Left')}</span>
      </div>
      {sections.map((section) => (
        <BudgetGroup key={section.id} {...{ budget, section, openKey, isPhone, onOpen }} />
      ))}
      <TotalRow />
      <BudgetSectionsManager
        t={t}
        setDesignEnabled={enabled.setDesign}
        postProductionEnabled={enabled.postProduction}
        onToggle={(key) =>
          setBudget(project.id, { sectionsEnabled: { ...enabled, [key]: enabled[key] !== true } })
        }
      />
    </div>
  )
}
