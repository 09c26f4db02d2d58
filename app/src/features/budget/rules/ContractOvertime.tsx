import { CircleCheck, TriangleAlert } from 'lucide-react'
import { countsAlike, overtimeOfContract, takeContractOvertime } from '@/data/contracts'
import type { Contract } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { formatPercent } from '@/shared/utils/quantity'
import type { Project } from '@/types'
import { setRateRules } from '../budgetEdits'
import { useCountedRules } from './useCountedRules'

/** How a contract of the crew counts overtime. One press takes that into the budget; the contract never changes. */
export function ContractOvertime({ project, contract }: { project: Project; contract: Contract }) {
  const { t } = useTranslation()
  const rateRules = useCountedRules(project)
  const overtime = overtimeOfContract(contract)
  if (!overtime) return null
  const { standardDailyHours, overtimeTiers, secondDayAfterHours } = overtime
  const isAlike = countsAlike(rateRules, overtime)
  const { contractor, subject } = contract.formData
  const who = contractor.name || subject.position || t('billing.reconcile.contract', 'Contract')
  const steps = overtimeTiers.map(({ afterHours, surchargePercent }) =>
    t('billing.reconcile.step', '{percent} after {hours} h', {
      percent: `+${formatPercent(surchargePercent)}`,
      hours: afterHours,
    }),
  )
  return (
    <li>
      <p className="line">
        {isAlike ? (
          <CircleCheck className="muted" aria-hidden="true" />
        ) : (
          <TriangleAlert className="warn" aria-hidden="true" />
        )}
        <b className="grow">{t('billing.reconcile.contractWith', 'Contract with {name}', { name: who })}</b>
        <span className="muted">
          {isAlike
            ? t('billing.reconcile.inSync', 'The same rules as the budget')
            : t('billing.reconcile.divergent', 'Other rules than the budget')}
        </span>
      </p>
      <p className="muted">
        {[
          t('billing.reconcile.standardDay', 'Day of {hours} h', { hours: standardDailyHours }),
          ...steps,
          secondDayAfterHours &&
            t('billing.reconcile.secondDay', 'second day after {hours} h', { hours: secondDayAfterHours }),
        ]
          .filter(Boolean)
          .join(', ')}
      </p>
      {!isAlike && (
        <p className="line buttons">
          <Button
            data-edits
            onClick={() => setRateRules(project.id, takeContractOvertime(rateRules, overtime))}
          >
            {t('billing.reconcile.takeContract', 'Use contract')}
          </Button>
        </p>
      )}
    </li>
  )
}
