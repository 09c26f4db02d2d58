import { useMemo, useState } from 'react'
import { Navigate, useLocation, useNavigate, useParams } from 'react-router'
import { bookTrip, computeTrip, tripOf, useExpenseCategories } from '@/core/expenses'
import { awaitTripRates } from '@/core/expenses/unratedTrips'
import { useRecord } from '@/core/records'
import { type SpesenTrip, tripOfExpense } from '@/data/billing'
import { type Expense, expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { PageHeader, PullToRefresh, SeoHead, TextField } from '@/shared/components'
import { TripForm } from '@/shared/components/trips/TripForm'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useTopLine } from '@/shared/contexts/topLine'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useLeavePage } from '@/shared/hooks/ui/useLeavePage'
import { toIsoDay } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import { ProjectField } from '../ProjectField'
import './TravelRoute.css'

const list = '/accounting/expenses'

/** A new trip gets its id when it is booked: the draft of the form is the same until then. */
const newTrip = (today: string): SpesenTrip =>
  tripOfExpense('', { startAt: `${today}T08:00:00Z`, endAt: `${today}T18:00:00Z` })

/** A trip that somebody writes down. One that is a draft already is edited; what is closed shows its page. */
export default function TravelRoute() {
  const { id = '' } = useParams()
  const stored = useRecord(expenses, id)
  const edited = stored && !stored.deleted && stored.kind === 'travel' && stored.travel ? stored : undefined
  if (edited && edited.status !== 'draft') return <Navigate to={`${list}/${id}`} replace />
  return <TravelPage key={edited?.id ?? 'new'} expense={edited} />
}

function TravelPage({ expense }: { expense: Expense | undefined }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  useExpenseCategories()
  const project = new URLSearchParams(useLocation().search).get('project')
  const [today] = useState(() => toIsoDay(new Date()))
  const begun = useMemo(
    () => ({
      trip: expense ? tripOf(expense) : newTrip(today),
      linkedProjectId: expense?.linkedProjectId ?? project,
    }),
    [expense, project, today],
  )
  const form = useDraft(begun, {
    name: `travelExpense:${expense?.id ?? 'new'}`,
    save: (_, whole) => {
      release()
      const id = bookTrip({ ...whole.trip, id: whole.trip.id || generateId() }, whole.linkedProjectId)
      awaitTripRates(id)
      void navigate(`${list}/${id}`, { replace: true })
    },
  })
  const { trip, linkedProjectId } = form.values
  const { question, release } = useAskBeforeLeaving({
    isChanged: form.isChanged,
    onClose: () => form.reset(),
    leavePage: useLeavePage(list),
  })
  const change = (fields: Partial<SpesenTrip>) => form.set({ trip: { ...trip, ...fields } })
  const title = t('accounting.travel.title', 'Travel expenses (Spesen)')
  usePageExport({
    next: { label: t('timeTracking.trip.book', 'Book travel expense'), run: () => void form.submit() },
  })
  useTopLine({ title, parent: list })
  return (
    <div className="travel-page">
      <SeoHead title={title} />
      <PageHeader tour="travel-expenses" title={title} />
      <PullToRefresh t={t} ariaLabel={t('pullToRefresh.accounting', 'Pull to sync accounting')}>
        <div className="ui-card">
          <div className="about">
            <TextField
              label={t('expenses.field.description', 'What for')}
              value={trip.name}
              onChange={(name) => change({ name })}
            />
            <ProjectField value={linkedProjectId} onChange={(id) => form.set({ linkedProjectId: id })} />
          </div>
          <TripForm trip={trip} {...computeTrip(trip)} change={change} />
        </div>
      </PullToRefresh>
      {question}
    </div>
  )
}
