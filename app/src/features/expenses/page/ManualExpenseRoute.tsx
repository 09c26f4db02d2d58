import { isDay } from '@common/wallTime'
import { useEffect } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { getRecord } from '@/core/records'
import type { ExpenseSeed } from '@/data/billing'
import { timeEntries } from '@/data/records/timeEntries'
import { useTranslation } from '@/i18n'
import { toIsoDay } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import { ExpensePage } from './ExpensePage'

/** What other pages say of a new expense, by the address or along with it. */
function seedOf(params: URLSearchParams, state: unknown): ExpenseSeed {
  const { prefill, billMode } = (state ?? {}) as { prefill?: ExpenseSeed; billMode?: boolean }
  const [day, project, timeEntry] = ['date', 'project', 'timeEntry'].map((name) => params.get(name))
  return {
    occurredAt: isDay(day) ? day : toIsoDay(new Date()),
    ...(project && { linkedProjectId: project }),
    ...(timeEntry && getRecord(timeEntries, timeEntry) && { linkedTimeEntryId: timeEntry }),
    ...((billMode || params.has('bill')) && { isVendorBill: true }),
    ...prefill,
  }
}

/** An expense that somebody writes down. Its id stands in the address, so that a reload goes on with it. */
export default function ManualExpenseRoute() {
  const { t } = useTranslation()
  const [params, setParams] = useSearchParams()
  const { state } = useLocation()
  const id = params.get('id')
  useEffect(() => {
    if (id) return
    setParams(
      (before) => {
        before.set('id', generateId())
        return before
      },
      { replace: true, state },
    )
  }, [id, setParams, state])
  return (
    id && (
      <ExpensePage
        key={id}
        id={id}
        seed={seedOf(params, state)}
        title={t('accounting.manual.title', 'New manual expense')}
      />
    )
  )
}
