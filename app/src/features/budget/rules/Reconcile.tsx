import { CircleCheck, Lock, TriangleAlert } from 'lucide-react'
import { updateRecord, useRecords } from '@/core/records'
import type { Contract } from '@/data/records/contracts'
import { customAgreements } from '@/data/records/customAgreements'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import {
  budgetOvertimeStart,
  buildConditionsPushPatch,
  compareConditions,
  isGoverned,
  mileageRateOf,
  readBudgetConditions,
  readTimesheetConditions,
  resolveAgreement,
  sheetNameAmong,
  takeTimesheetConditions,
  timesheetOvertimeStart,
} from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { formatPercent } from '@/shared/utils/quantity'
import { formatPrice } from '@/shared/utils/readAmount'
import type { Project } from '@/types'
import { setRateRules } from '../budgetEdits'
import { ContractOvertime } from './ContractOvertime'
import { useCountedRules } from './useCountedRules'
import './Reconcile.css'

interface ReconcileProps {
  project: Project
  timesheets: readonly TimesheetProject[]
  contracts: readonly Contract[]
}

/** Whether the timesheets and contracts of this project count overtime as its budget does. */
export function Reconcile({ project, timesheets, contracts }: ReconcileProps) {
  const { t } = useTranslation()
  return (
    <ul className="ui-card reconcile">
      {timesheets.map((timesheet) => (
        <Timesheet
          key={timesheet.id}
          project={project}
          timesheet={timesheet}
          name={sheetNameAmong(timesheets, timesheet, t)}
        />
      ))}
      {contracts.map((contract) => (
        <ContractOvertime key={contract.id} project={project} contract={contract} />
      ))}
    </ul>
  )
}

interface TimesheetProps {
  project: Project
  timesheet: TimesheetProject
  name: string
}

function Timesheet({ project, timesheet, name }: TimesheetProps) {
  const { t, locale } = useTranslation()
  const rateRules = useCountedRules(project)
  const ownAgreements = useRecords(customAgreements)
  const agreement = isGoverned(timesheet) ? resolveAgreement(timesheet, ownAgreements) : null
  const { state, differences } = compareConditions(rateRules, timesheet)
  const mine = { ...readBudgetConditions(rateRules), start: budgetOvertimeStart(rateRules) }
  const theirs = readTimesheetConditions(timesheet, agreement)
  const theirFigures = {
    ...theirs,
    start: timesheetOvertimeStart(timesheet),
    mileage: mileageRateOf(timesheet),
  }
  const labels = {
    baseHours: t('billing.rateRules.day', 'Standard day'),
    start: t('billing.reconcile.start', 'Overtime after'),
    hour11: t('billing.reconcile.first', 'First hour of overtime'),
    hour12: t('billing.reconcile.second', 'Second hour'),
    hour13: t('billing.reconcile.further', 'Further hours'),
    cap: t('billing.reconcile.cap', 'Second day after'),
    mileage: t('billing.km.rate', 'For a kilometer'),
  }
  const hours = t('billing.rateRules.hours', 'h')
  const show = (field: keyof typeof labels, value: number | null | undefined) => {
    if (typeof value !== 'number') return '–'
    if (field === 'mileage') return formatPrice(value, locale)
    return field.startsWith('hour') ? formatPercent(value) : `${value} ${hours}`
  }

  const takeTheirs = () => {
    const rules = takeTimesheetConditions(rateRules, timesheet, agreement)
    if (rules) setRateRules(project.id, rules)
  }
  const pushMine = () => {
    const answer = buildConditionsPushPatch(rateRules, timesheet)
    if (!answer.skipped) updateRecord(timesheetProjects, timesheet.id, answer.patch)
  }
  return (
    <li>
      <p className="line">
        {state === 'inSync' && <CircleCheck className="muted" aria-hidden="true" />}
        {state === 'divergent' && <TriangleAlert className="warn" aria-hidden="true" />}
        {state === 'agreementLocked' && <Lock className="muted" aria-hidden="true" />}
        <b className="grow">{name}</b>
        <span className="muted">
          {state === 'inSync' && t('billing.reconcile.inSync', 'The same rules as the budget')}
          {state === 'divergent' && t('billing.reconcile.divergent', 'Other rules than the budget')}
          {state === 'agreementLocked' &&
            t('billing.reconcile.locked', 'Governed by {agreement}', {
              agreement: agreement?.name || timesheet.agreementId || '',
            })}
        </span>
      </p>
      {state === 'divergent' && (
        <table className="ui-table">
          <thead>
            <tr>
              <th scope="col">{t('billing.reconcile.rule', 'Rule')}</th>
              <th scope="col" className="number">
                {t('project.budget.title', 'Budget')}
              </th>
              <th scope="col" className="number">
                {t('billing.reconcile.unnamed', 'Timesheet')}
              </th>
            </tr>
          </thead>
          <tbody>
            {differences.map((field) => (
              <tr key={field}>
                <td>{labels[field]}</td>
                <td className="number">{show(field, mine[field])}</td>
                <td className="number">{show(field, theirFigures[field])}</td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
      {(state === 'divergent' || (state === 'agreementLocked' && theirs)) && (
        <p className="line buttons">
          {theirs && (
            <Button data-edits onClick={takeTheirs}>
              {t('billing.reconcile.pull', 'Use time tracking')}
            </Button>
          )}
          {state === 'divergent' && (
            <Button data-edits onClick={pushMine}>
              {t('billing.reconcile.push', 'Use budget')}
            </Button>
          )}
        </p>
      )}
    </li>
  )
}
