import type { ReactNode } from 'react'
import { useMutation, useQuery } from '@/core/query'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import type { ListSearch } from '@/shared/utils/searchUtils'
import type { AdminViewProps } from './AdminView'
import { AnswerFailed } from './AnswerFailed'

/** One kind of report: how the server answers them, and how they look. */
export interface ReceivedKind<Report extends { id: string }> {
  /** Stands in the page's address for the report that is open. */
  address: string
  list: () => Promise<readonly Report[]>
  remove: (id: string) => Promise<void>
  search: ListSearch<Report>
  nameOf: (report: Report) => string
}

interface ReceivedListProps<Report extends { id: string }> extends AdminViewProps {
  kind: ReceivedKind<Report>
  columns: readonly ListColumn<Report>[]
  detail: (report: Report, actions: { onClose: () => void; onDelete: () => void }) => ReactNode
  empty: { title: string; description: string }
}

const none: readonly never[] = []

/** What people sent to those who run this installation, until it is settled and deleted. */
export function ReceivedList<Report extends { id: string }>({
  title,
  tabs,
  kind,
  columns,
  detail,
  empty,
}: ReceivedListProps<Report>) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const key = ['received', kind.address]
  const { data = none, isLoading, isError, refetch } = useQuery({ queryKey: key, queryFn: kind.list })
  const page = useListPage({ entries: data, address: kind.address, search: kind.search })
  const remove = useMutation({
    mutationFn: kind.remove,
    invalidateQueries: [key],
    onSuccess: page.close,
    onError: () =>
      void showToast({
        type: 'error',
        message: t('admin.reports.notDeleted', 'This report was not deleted. Try again.'),
      }),
  })
  return (
    <ListPage
      page={page}
      title={title}
      subtitle={tabs}
      overview={!isWide && tabs}
      columns={columns}
      nameOf={kind.nameOf}
      search={t('admin.reports.search', 'Search reports')}
      searchOnTop
      isLoading={isLoading}
      detail={(report) => detail(report, { onClose: page.close, onDelete: () => remove.mutate(report.id) })}
      empty={
        isError ? (
          <AnswerFailed onRetry={refetch} />
        ) : (
          !page.query && <EmptyState illustration="list" {...empty} />
        )
      }
    />
  )
}
