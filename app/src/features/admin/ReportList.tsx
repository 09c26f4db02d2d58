import { useMemo } from 'react'
import {
  deleteReceivedReport,
  listReceivedReports,
  type ReceivedReport,
} from '@/data/bug-reports/services/receivedReports'
import { type Translate, useTranslation } from '@/i18n'
import type { ListColumn } from '@/shared/components/ListPage'
import { formatDate } from '@/shared/utils/dates'
import { searchTexts } from '@/shared/utils/searchUtils'
import type { AdminViewProps } from './AdminView'
import { type ReceivedKind, ReceivedList } from './ReceivedList'
import { ReportDetail } from './ReportDetail'
import { reportKindWord } from './reportKindWord'

const reports: ReceivedKind<ReceivedReport> = {
  address: 'report',
  list: listReceivedReports,
  remove: deleteReceivedReport,
  search: searchTexts(({ subject, description }) => [subject, description]),
  nameOf: ({ subject }) => subject,
}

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
export function ReportList(props: AdminViewProps) {
  const { t } = useTranslation()
  const columns = useMemo(() => columnsOf(t), [t])
  return (
    <ReceivedList
      {...props}
      kind={reports}
      columns={columns}
      detail={(report, actions) => <ReportDetail report={report} {...actions} />}
      empty={{
        title: t('admin.reports.empty', 'No reports'),
        description: t(
          'admin.reports.emptyText',
          'What people write under Help appears here, until you delete it.',
        ),
      }}
    />
  )
}
