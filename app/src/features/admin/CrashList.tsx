import { useMemo } from 'react'
import {
  deleteReceivedCrash,
  listReceivedCrashes,
  type ReceivedCrash,
} from '@/data/crash-reports/receivedCrashes'
import { type Translate, useTranslation } from '@/i18n'
import { DeleteButton } from '@/shared/components'
import { Facts } from '@/shared/components/Facts'
import { Fold } from '@/shared/components/Fold'
import { DetailHead, type ListColumn } from '@/shared/components/ListPage'
import { formatDate, formatDateTime } from '@/shared/utils/dates'
import { searchTexts } from '@/shared/utils/searchUtils'
import type { AdminViewProps } from './AdminView'
import { ApplicationNotes } from './ApplicationNotes'
import { type ReceivedKind, ReceivedList } from './ReceivedList'
import './ReportDetail.css'

const crashes: ReceivedKind<ReceivedCrash> = {
  address: 'crash',
  list: listReceivedCrashes,
  remove: deleteReceivedCrash,
  search: searchTexts(({ error_name, error_message, user_note }) => [error_name, error_message, user_note]),
  nameOf: ({ error_message, error_name }) => error_message || error_name,
}

const columnsOf = (t: Translate): readonly ListColumn<ReceivedCrash>[] => [
  {
    id: 'message',
    label: t('admin.crashes.message', 'Message'),
    onPhone: 'name',
    cell: (crash) => <span className="clip">{crashes.nameOf(crash)}</span>,
  },
  {
    id: 'note',
    label: t('admin.crashes.note', 'What happened before'),
    from: 780,
    onPhone: 'detail',
    cell: ({ user_note }) => <span className="clip">{user_note}</span>,
  },
  {
    id: 'version',
    label: t('admin.crashes.version', 'Version'),
    width: 80,
    onPhone: 'end',
    cell: ({ app_version }) => app_version,
  },
  {
    id: 'date',
    label: t('admin.date', 'Received'),
    width: 92,
    isNumber: true,
    onPhone: 'below',
    cell: ({ received_at }) => formatDate(received_at),
  },
]

function CrashDetail({
  crash,
  onClose,
  onDelete,
}: {
  crash: ReceivedCrash
  onClose: () => void
  onDelete: () => void
}) {
  const { t } = useTranslation()
  const facts = {
    [t('admin.crashes.kind', 'Kind of fault')]: crash.error_name,
    [t('admin.crashes.version', 'Version')]: crash.app_version,
    [t('admin.crashes.page', 'Page')]: crash.url,
    [t('admin.crashes.browser', 'Browser')]: crash.user_agent,
  }
  const stacks = {
    [t('admin.crashes.code', 'Where in the code')]: crash.error_stack,
    [t('admin.crashes.screen', 'Where on the screen')]: crash.component_stack,
  }
  return (
    <>
      <DetailHead onClose={onClose}>
        <h2 className="grow">{crashes.nameOf(crash)}</h2>
        <DeleteButton label={t('admin.reports.delete', 'Delete report')} onDelete={onDelete} />
      </DetailHead>
      <div className="ui-detail-body admin-report">
        <div className="secondary">{formatDateTime(crash.received_at)}</div>
        {crash.user_note && (
          <section>
            <p>{crash.user_note}</p>
          </section>
        )}
        <section>
          <Facts>
            {Object.entries(facts).map(([name, value]) => (
              <li key={name}>
                <span className="muted">{name}</span>
                <span>{value}</span>
              </li>
            ))}
          </Facts>
        </section>
        {Object.entries(stacks).map(
          ([title, stack]) =>
            stack && (
              <section key={title}>
                <Fold title={title}>
                  <p className="code">{stack}</p>
                </Fold>
              </section>
            ),
        )}
        <ApplicationNotes notes={crash.recent_reports ?? []} />
      </div>
    </>
  )
}

/** What people sent after a page had failed. */
export function CrashList(props: AdminViewProps) {
  const { t } = useTranslation()
  const columns = useMemo(() => columnsOf(t), [t])
  return (
    <ReceivedList
      {...props}
      kind={crashes}
      columns={columns}
      detail={(crash, actions) => <CrashDetail crash={crash} {...actions} />}
      empty={{
        title: t('admin.crashes.empty', 'No crashes'),
        description: t(
          'admin.crashes.emptyText',
          'Where a page fails, people can report it. It appears here, until you delete it.',
        ),
      }}
    />
  )
}
