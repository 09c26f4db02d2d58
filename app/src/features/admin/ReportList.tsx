import { useCallback, useMemo } from 'react'
import { useMutation, useQuery } from '@/core/query'
import {
  deleteReceivedReport,
  listReceivedReports,
  type ReceivedReport,
} from '@/data/bug-reports/services/receivedReports'
import { type Translate, useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { searchTexts } from '@/shared/utils/searchUtils'
import type { AdminViewProps } from './AdminView'
import { AnswerFailed } from './AnswerFailed'
import { ReportDetail } from './ReportDetail'
import { reportKindWord } from './reportKindWord'

const key = ['received-reports']
const none: readonly ReceivedReport[] = []
const search = searchTexts(({ subject, description }: ReceivedReport) => [subject, description])

const columnsOf = (t: Translate): readonly ListColumn<ReceivedReport>[] => [
  {
    id: 'subject',
    label: t('admin.reports.subject', 'About'),
    onPhone: 'name',
    cell: ({ subject }) => subject,
  },
  {
    id: 'text',
    label: t('admin.reports.text', 'Text'),
    from: 780,
    onPhone: 'detail',
    cell: ({ description }) => <span className="clip">{description}</span>,
  },
  {
    id: 'kind',
    label: t('admin.reports.kind', 'Kind'),
    width: 80,
    onPhone: 'end',
    cell: ({ kind }) => reportKindWord(t, kind),
  },
  {
    id: 'date',
    label: t('admin.date', 'Received'),
    width: 92,
    isNumber: true,
    onPhone: 'below',
    cell: ({ created_at }) => formatDate(created_at),
  },
]

/** Faults and wishes, as people wrote them. */
export function ReportList({ title, tabs }: AdminViewProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const columns = useMemo(() => columnsOf(t), [t])
  const {
    data = none,
    isLoading,
    isError,
    refetch,
  } = useQuery({ queryKey: key, queryFn: listReceivedReports })
  const page = useListPage({ entries: data, address: 'report', search })
  const remove = useMutation({
    mutationFn: deleteReceivedReport,
    invalidateQueries: [key],
    onSuccess: page.close,
    onError: () =>
      void showToast({
        type: 'error',
        message: t('admin.reports.notDeleted', 'This report was not deleted. Try again.'),
      }),
  })
  const detail = useCallback(
    (report: ReceivedReport) => (
      <ReportDetail report={report} onClose={page.close} onDelete={() => remove.mutate(report.id)} />
    ),
    [page.close, remove.mutate],
  )
  return (
    <ListPage
      page={page}
      title={title}
      subtitle={tabs}
      overview={!isWide && tabs}
      columns={columns}
      nameOf={({ subject }) => subject}
      search={t('admin.reports.search', 'Search reports')}
      searchOnTop
      isLoading={isLoading}
      detail={detail}
      empty={
        isError ? (
          <AnswerFailed onRetry={refetch} />
        ) : (
          !page.query && (
            <EmptyState
              illustration="list"
              title={t('admin.reports.empty', 'No reports')}
              description={t(
                'admin.reports.emptyText',
                'What people write under Help appears here, until you delete it.',
              )}
            />
          )
        )
      }
    />
  )
}
