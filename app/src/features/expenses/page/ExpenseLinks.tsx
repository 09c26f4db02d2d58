import { Clock, FolderOpen, Package, ReceiptText } from 'lucide-react'
import { useRecords } from '@/core/records'
import type { Expense } from '@/data/records/expenses'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { useTranslation } from '@/i18n'
import { ButtonLink } from '@/shared/components'
import { BankPayments } from '@/shared/components/BankPayments'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { formatDate } from '@/shared/utils/dates'

/** Where else an expense counts. */
export function ExpenseLinks({ expense }: { expense: Expense }) {
  const { t } = useTranslation()
  const {
    id: ownId,
    linkedProjectId,
    linkedTimeEntryId,
    linkedInvoiceId,
    linkedOwnedGearId,
    paidAmount,
  } = expense
  const project = useRecords(projects).find(({ id }) => id === linkedProjectId)
  const entry = useRecords(timeEntries).find(({ id }) => id === linkedTimeEntryId)
  const sheet = useRecords(timesheetProjects).find(({ id }) => id === entry?.timesheetProjectId)
  const titleOf = useGearTitle()
  const gear = useRecords(ownedGear).find(({ id }) => id === linkedOwnedGearId)
  const day = entry && !entry.deleted && [formatDate(entry.date), sheet?.name].filter(Boolean).join(' · ')
  if (!project && !linkedTimeEntryId && !linkedInvoiceId && !gear && !paidAmount) return null
  return (
    <p className="line flex-wrap">
      <BankPayments kind="expense" id={ownId} paidAmount={paidAmount} />
      {project && (
        <ButtonLink size="sm" icon={FolderOpen} to={`/project/${project.id}`}>
          {project.name || t('project.untitled', 'Untitled project')}
        </ButtonLink>
      )}
      {linkedTimeEntryId && (
        <ButtonLink size="sm" icon={Clock} to="/time-tracking">
          {day || t('expenses.links.day', 'Timesheet day')}
        </ButtonLink>
      )}
      {linkedInvoiceId && (
        <ButtonLink size="sm" icon={ReceiptText} to={`/accounting/invoices/${linkedInvoiceId}`}>
          {t('expenses.links.invoice', 'Billed')}
        </ButtonLink>
      )}
      {gear && (
        <ButtonLink size="sm" icon={Package} to={`/owned-gear?focus=gear:${gear.id}`}>
          {titleOf(gear) || t('expenses.links.gear', 'Own gear')}
        </ButtonLink>
      )}
    </p>
  )
}
