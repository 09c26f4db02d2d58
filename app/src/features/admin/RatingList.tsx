import { Link } from 'react-router'
import { useQuery } from '@/core/query'
import { helpFeedbackService } from '@/data/help/services/helpFeedbackService'
import { type Locale, useTranslation } from '@/i18n'
import { EmptyState, Skeleton, Table } from '@/shared/components'
import { AdminView, type AdminViewProps } from './AdminView'
import { AnswerFailed } from './AnswerFailed'

const topicReaders: Record<Locale, () => Promise<{ default: readonly { id: string; title: string }[] }>> = {
  en: () => import('virtual:help-index/en'),
  de: () => import('virtual:help-index/de'),
}

/** Which topics of Help answered, and which didn't: these come first. */
export function RatingList(props: AdminViewProps) {
  const { t, locale } = useTranslation()
  const { data, isError, refetch } = useQuery({
    queryKey: ['help-ratings'],
    queryFn: helpFeedbackService.getHelpFeedbackStats,
  })
  const { data: topics = [] } = useQuery({
    queryKey: ['help-topics', locale],
    queryFn: async () => (await topicReaders[locale]()).default,
  })
  const titleOf = (id: string) => topics.find((topic) => topic.id === id)?.title ?? id
  return (
    <AdminView {...props}>
      {data?.length ? (
        <div className="ui-card">
          <Table
            label={t('admin.ratings.title', 'Ratings')}
            rows={data.map((row) => ({ ...row, id: row.topic_id }))}
            columns={[
              {
                id: 'topic',
                label: t('admin.ratings.topic', 'Topic'),
                render: ({ id }) => <Link to={`/help/knowledge-base/${id}`}>{titleOf(id)}</Link>,
              },
              {
                id: 'unhelpful',
                label: t('admin.ratings.unhelpful', 'No answer'),
                isNumber: true,
                render: ({ unhelpful }) => unhelpful,
              },
              {
                id: 'helpful',
                label: t('admin.ratings.helpful', 'Answered'),
                isNumber: true,
                render: ({ helpful }) => helpful,
              },
            ]}
          />
        </div>
      ) : data ? (
        <EmptyState
          illustration="list"
          title={t('admin.ratings.empty', 'No ratings')}
          description={t(
            'admin.ratings.emptyText',
            'Below each topic of Help people say whether it answered.',
          )}
        />
      ) : isError ? (
        <AnswerFailed onRetry={refetch} />
      ) : (
        <Skeleton lines={8} />
      )}
    </AdminView>
  )
}
