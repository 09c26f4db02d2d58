import { Pause, Pencil, Play, Plus } from 'lucide-react'
import { useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useCompanyScope } from '@/core/companies'
import { deleteExpenseSchedule, pauseExpenseSchedule } from '@/core/expenses'
import { useRecord, useRecords } from '@/core/records'
import { isExpenseScheduleOver } from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { type RecurringExpenseSchedule, recurringExpenses } from '@/data/records/recurringExpenses'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, EmptyState, IconButton } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useCadenceName } from '@/shared/components/sales'
import { useDeletion } from '@/shared/hooks/forms/useDeletion'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { RecurringExpenseForm, scheduleOfExpense } from './RecurringExpenseForm'

/** Rent, subscriptions and the like: each becomes a draft on its day. */
export default function RecurringExpenseSettings() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { from = '' } = (useLocation().state ?? {}) as { from?: string }
  const template = useRecord(expenses, from)
  const { scope } = useCompanyScope()
  const schedules = scope(useRecords(recurringExpenses))
  const [edited, setEdited] = useState<Partial<RecurringExpenseSchedule> | null>(
    template ? scheduleOfExpense(template) : null,
  )
  const add = t('expenses.recurring.new', 'New recurring expense')
  const form = edited && (
    <RecurringExpenseForm
      schedule={schedules.find(({ id }) => id === edited.id) ?? edited}
      onClose={() => {
        setEdited(null)
        if (from) void navigate('.', { replace: true, state: null })
      }}
    />
  )
  if (!schedules.length) {
    return (
      <>
        <EmptyState
          isOfRecords
          illustration="calendar"
          title={t('accounting.recurring.empty', 'Nothing repeats yet')}
          description={t(
            'expenses.recurring.emptyText',
            'Rent, subscriptions and insurance then write themselves down, and wait for your look.',
          )}
          action={{ label: add, onClick: () => setEdited({}) }}
        />
        {form}
      </>
    )
  }
  return (
    <SettingsCard
      text={t(
        'expenses.recurring.text',
        'Each becomes a draft on its day, as soon as you open your expenses.',
      )}
    >
      {schedules.map((schedule) => (
        <ScheduleRow key={schedule.id} schedule={schedule} onEdit={() => setEdited(schedule)} />
      ))}
      <Button icon={Plus} data-tour="page-action" onClick={() => setEdited({})}>
        {add}
      </Button>
      {form}
    </SettingsCard>
  )
}

function ScheduleRow({ schedule, onEdit }: { schedule: RecurringExpenseSchedule; onEdit: () => void }) {
  const { t, locale } = useTranslation()
  const cadenceName = useCadenceName()
  const { id, templateSeed = {}, cadence = 'monthly', intervalMonths = null, nextRunDate } = schedule
  const isActive = schedule.isActive !== false
  const state = isExpenseScheduleOver(schedule)
    ? t('accounting.recurring.over', 'finished')
    : isActive
      ? t('accounting.recurring.nextOn', 'next on {date}', { date: formatDate(nextRunDate) })
      : t('accounting.recurring.paused', 'paused')
  const { vendor, amountOriginal = 0, currencyOriginal } = templateSeed
  const amount = `${formatSum(amountOriginal, locale)} ${currencyUnit(currencyOriginal)}`
  const remove = useDeletion()
  return (
    <SettingsRow
      title={vendor}
      description={[amount, cadenceName({ cadence, intervalMonths }), state].join(' · ')}
    >
      <IconButton
        icon={isActive ? Pause : Play}
        label={
          isActive ? t('accounting.recurring.pause', 'Pause') : t('accounting.recurring.resume', 'Resume')
        }
        onClick={() => pauseExpenseSchedule(schedule)}
      />
      <IconButton icon={Pencil} label={t('accounting.recurring.edit', 'Edit')} onClick={onEdit} />
      <DeleteButton
        label={t('accounting.recurring.delete', 'Delete. Its drafts stay.')}
        onDelete={() => remove(vendor, () => deleteExpenseSchedule(id))}
      />
    </SettingsRow>
  )
}
