import { useQuery } from '@/core/query'
import { helpSearchAnalyticsService } from '@/data/help/services/helpSearchAnalyticsService'
import { useTranslation } from '@/i18n'
import { EmptyState, Skeleton, Table } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { AdminGate } from './AdminGate'
import { AdminView } from './AdminView'
import { AnswerFailed } from './AnswerFailed'
import { LeaderboardList } from './usage/LeaderboardList'
import './AdminSearchAnalyticsRoute.css'

const { getHelpSearchAnalytics, getHelpZeroResultQueries } = helpSearchAnalyticsService

/** What people look for in Help, and what they don't find. */
export default function AdminSearchAnalyticsRoute() {
  const { t } = useTranslation()
  const title = t('navigation.pages.adminSearch', 'Search Analytics')
  return (
    <AdminGate title={title}>
      <AdminView title={title}>
        <SearchedTerms />
      </AdminView>
    </AdminGate>
  )
}

function SearchedTerms() {
  const { t } = useTranslation()
  const { data, isError, refetch } = useQuery({
    queryKey: ['help-searches'],
    queryFn: () => Promise.all([getHelpSearchAnalytics(), getHelpZeroResultQueries()]),
  })
  if (isError) return <AnswerFailed onRetry={refetch} />
  if (!data) return <Skeleton lines={8} />
  const [terms, unanswered] = data
  if (!terms.length) {
    return (
      <EmptyState
        illustration="search"
        title={t('admin.searches.empty', 'Nobody has searched yet')}
        description={t(
          'admin.searches.emptyText',
          'Here you see what people look for in Help, never who did.',
        )}
      />
    )
  }
  return (
    <div className="searched-terms">
      <div className="ui-card">
        <Table
          label={t('admin.searches.most', 'Searched most')}
          rows={terms.map((row) => ({ ...row, id: row.term }))}
          columns={[
            {
              id: 'term',
              label: t('admin.searches.most', 'Searched most'),
              render: ({ term }) => <span className="term">{term}</span>,
            },
            {
              id: 'count',
              label: t('admin.searches.count', 'Searches'),
              isNumber: true,
              render: ({ search_count }) => search_count,
            },
            {
              id: 'last',
              label: t('admin.searches.last', 'Last'),
              isNumber: true,
              isExtra: true,
              render: ({ last_searched_at }) => formatDate(last_searched_at),
            },
          ]}
        />
      </div>
      <LeaderboardList
        title={t('admin.searches.unanswered', 'Without a result')}
        items={unanswered.map(({ term, zero_result_count }) => ({ label: term, count: zero_result_count }))}
        emptyMessage={t('admin.searches.allAnswered', 'Every search found something.')}
      />
    </div>
  )
}
