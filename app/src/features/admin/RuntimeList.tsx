import { Check, X } from 'lucide-react'
import { useCallback, useMemo } from 'react'
import { queryClient, useMutation, useQuery } from '@/core/query'
import {
  listRuntimeFeedback,
  type ReceivedRuntime,
  reviewRuntimeFeedback,
} from '@/data/devices/services/runtimeFeedback'
import { type Translate, useTranslation } from '@/i18n'
import { Button, EmptyState, Slate, SlateCell, Status, type StatusLevel } from '@/shared/components'
import { DetailHead, type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { numberFormat } from '@/shared/utils/numberFormat'
import { searchTexts } from '@/shared/utils/searchUtils'
import type { AdminViewProps } from './AdminView'
import { AnswerFailed } from './AnswerFailed'

const key = ['runtime-feedback']
const none: readonly ReceivedRuntime[] = []
const search = searchTexts(({ camera, displayName }: ReceivedRuntime) => [camera, displayName])

const levels: Record<ReceivedRuntime['status'], StatusLevel> = {
  pending: 'half',
  accepted: 'full',
  declined: 'struck',
}
const statusWords = (t: Translate): Record<ReceivedRuntime['status'], string> => ({
  pending: t('admin.runtimes.pending', 'Open'),
  accepted: t('admin.runtimes.accepted', 'Accepted'),
  declined: t('admin.runtimes.declined', 'Declined'),
})

/** The devices that the battery fed, besides the camera. */
const devicesOf = ({ setupKey }: ReceivedRuntime) =>
  setupKey.split('|').slice(1).join('+').split('+').filter(Boolean)

const columnsOf = (t: Translate, locale: string): readonly ListColumn<ReceivedRuntime>[] => [
  {
    id: 'camera',
    label: t('admin.runtimes.camera', 'Camera'),
    onPhone: 'name',
    cell: ({ camera }) => camera,
  },
  {
    id: 'person',
    label: t('admin.runtimes.from', 'From'),
    from: 560,
    onPhone: 'detail',
    cell: ({ displayName }) => displayName,
  },
  {
    id: 'runtime',
    label: t('admin.runtimes.runtime', 'Runtime'),
    width: 86,
    isNumber: true,
    onPhone: 'end',
    cell: ({ fields }) => `${numberFormat(locale).format(fields.runtime)} h`,
  },
  {
    id: 'status',
    label: t('admin.runtimes.status', 'Status'),
    width: 120,
    onPhone: 'below',
    cell: ({ status }) => <Status level={levels[status]}>{statusWords(t)[status]}</Status>,
  },
  {
    id: 'date',
    label: t('admin.date', 'Received'),
    width: 92,
    from: 560,
    isNumber: true,
    cell: ({ created_at }) => formatDate(created_at),
  },
]

/** How long batteries really lasted, for the catalogue's keepers to accept or decline. */
export function RuntimeList({ title, tabs }: AdminViewProps) {
  const { t, locale } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const columns = useMemo(() => columnsOf(t, locale), [t, locale])
  const {
    data = none,
    isLoading,
    isError,
    refetch,
  } = useQuery({ queryKey: key, queryFn: listRuntimeFeedback })
  const groups = useCallback(
    (entries: readonly ReceivedRuntime[]) =>
      [
        { id: 'open', title: t('admin.runtimes.toReview', 'To review') },
        { id: 'reviewed', title: t('admin.runtimes.reviewed', 'Reviewed') },
      ]
        .map((group) => ({
          ...group,
          entries: entries.filter(({ status }) => (status === 'pending') === (group.id === 'open')),
        }))
        .filter((group) => group.entries.length),
    [t],
  )
  const page = useListPage({ entries: data, address: 'runtime', search, groups })
  const review = useMutation({
    mutationFn: ({ id, accepts }: { id: string; accepts: boolean }) => reviewRuntimeFeedback(id, accepts),
    invalidateQueries: [key],
    onOptimisticUpdate: ({ id, accepts }) =>
      queryClient.setQueryData(
        key,
        data.map((entry) =>
          entry.id === id ? { ...entry, status: accepts ? 'accepted' : 'declined' } : entry,
        ),
      ),
    onError: () =>
      void showToast({
        type: 'error',
        message: t('admin.runtimes.notSaved', 'This was not saved. Try again.'),
      }),
  })
  return (
    <ListPage
      page={page}
      title={title}
      subtitle={tabs}
      overview={!isWide && tabs}
      columns={columns}
      nameOf={({ camera }) => camera}
      search={t('admin.runtimes.search', 'Search camera, person')}
      searchOnTop
      isLoading={isLoading}
      detail={(entry) => (
        <>
          <DetailHead onClose={page.close}>
            <h2 className="grow">{entry.camera}</h2>
          </DetailHead>
          <div className="ui-detail-body">
            <Slate>
              <SlateCell caption={t('admin.runtimes.runtime', 'Runtime')}>
                {numberFormat(locale).format(entry.fields.runtime)} <small>h</small>
              </SlateCell>
              <SlateCell caption={t('admin.runtimes.perDay', 'Batteries a day')}>
                {entry.fields.batteriesPerDay}
              </SlateCell>
            </Slate>
            <section>
              <h3>{t('admin.runtimes.setup', 'Set-up')}</h3>
              <p>{devicesOf(entry).join(', ')}</p>
            </section>
          </div>
          <div className="ui-detail-foot">
            <Button
              icon={Check}
              variant={entry.status === 'pending' ? 'primary' : 'default'}
              disabled={entry.status === 'accepted'}
              onClick={() => review.mutate({ id: entry.id, accepts: true })}
            >
              {t('admin.runtimes.accept', 'Accept')}
            </Button>
            <Button
              icon={X}
              disabled={entry.status === 'declined'}
              onClick={() => review.mutate({ id: entry.id, accepts: false })}
            >
              {t('admin.runtimes.decline', 'Decline')}
            </Button>
          </div>
        </>
      )}
      empty={
        isError ? (
          <AnswerFailed onRetry={refetch} />
        ) : (
          !page.query && (
            <EmptyState
              illustration="time"
              title={t('admin.runtimes.empty', 'No runtimes')}
              description={t(
                'admin.runtimes.emptyText',
                'Below the power summary people say how long their batteries really lasted.',
              )}
            />
          )
        )
      }
    />
  )
}
