/*
 * Shows the copied sessions as a searchable list with three views: all, not yet safe, and trash.
 * The chosen view decides which entries go to useListPage, whose state then carries the query, the
 * selection and the opened entry. The detail pane and the bulk buttons share one way to delete and
 * one to restore, and the toast after deleting leads back into restoring. The edit dialog is
 * steered by an id alone, so it reads the current entry on each render.
 */
import { groupBy } from '@common/groupBy'
import { useCallback, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { deleteTransferSessions, restoreTransferSession } from '@/core/data-management'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, SeoHead } from '@/shared/components'
import { Facets, ListPage, useListPage } from '@/shared/components/ListPage'
import { useTopLine } from '@/shared/contexts/topLine'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { historySearch } from './historySearch'
import { SessionDetailView } from './SessionDetailView'
import { SessionEditModal } from './SessionEditModal'
import { useSessionColumns } from './sessionColumns'
import { type HistoryEntry, useSessionHistory } from './useSessionHistory'

/**
 * 'open' is a subset of the entries, while 'trash' is a list of its own.
 */
type Part = 'all' | 'open' | 'trash'

/**
 * Open is whatever is not listed here, so a new kind of standing counts as not safe until it is
 * added.
 */
const isOpen = ({ standing }: HistoryEntry) => !['safe', 'reported', 'closed'].includes(standing)

/**
 * Groups by name alone: two productions with the same name share one group. Entries without a name
 * gather under the empty id and show a dash as their title.
 */
const byProduction = (entries: readonly HistoryEntry[]) =>
  [...groupBy(entries, ({ projectName }) => projectName)].map(([title, own]) => ({
    id: title,
    title: title || '–',
    entries: own,
  }))

/** What was copied when, and whether it is safe. The open session stands in the address. */
export default function DataManagementHistoryRoute() {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const { entries, trashed } = useSessionHistory()
  const [part, setPart] = useState<Part>('all')
  const [editedId, setEditedId] = useState<string | null>(null)
  const columns = useSessionColumns()
  // The trash comes ready from the hook and is not filtered again; only 'open' builds a new array,
  // which the memo keeps until its inputs change.
  const shown = useMemo(() => {
    if (part === 'trash') return trashed
    if (part === 'open') return entries.filter(isOpen)
    return entries
  }, [part, entries, trashed])
  const page = useListPage({
    entries: shown,
    address: '/data-management/history',
    search: historySearch,
    groups: useCallback(byProduction, []),
    // Looks through both lists and not just the shown one, so an address that names a trashed
    // session still finds it while another view is chosen.
    find: (id) => [...entries, ...trashed].find((entry) => entry.id === id),
  })
  // Searches only the entries outside the trash. Once a session is trashed nothing is found and
  // the dialog goes away, even though the id is still set.
  const edited = entries.find(({ id }) => id === editedId)
  const title = t('dataManagement.history.title', 'Copied cards')
  useTopLine({ title, parent: '/data-management' })

  // Closes the detail pane and ends selecting before the sessions go, so neither keeps pointing at
  // entries that are leaving the list. The toast holds on to the same ids, so undo brings back
  // exactly this batch, whatever is selected by then.
  const remove = (ids: readonly string[]) => {
    page.close()
    page.setSelecting(false)
    deleteTransferSessions(ids)
    showToast({
      message: tPlural('dataManagement.history.deleted', ids.length, {
        one: '{count} session deleted. Files on the drives stay.',
        other: '{count} sessions deleted. Files on the drives stay.',
      }),
      action: { label: t('actions.undo', 'Undo'), onClick: () => restore(ids) },
    })
  }
  // Switches to 'all' afterwards, because restored sessions leave the trash and would otherwise
  // vanish from view. This also applies to an undo pressed while 'open' is chosen.
  const restore = (ids: readonly string[]) => {
    for (const id of ids) restoreTransferSession(id)
    setPart('all')
  }
  // The counts passed in come from the full lists, so they do not shrink with the search or the
  // chosen view.
  const facet = (id: Part, label: string, count: number) => ({
    id,
    label,
    count,
    isCurrent: part === id,
    onSelect: () => setPart(id),
  })
  return (
    <>
      <SeoHead title={title} />
      <ListPage
        tour="offload-history"
        page={page}
        title={title}
        columns={columns}
        nameOf={({ projectName, date }) => `${projectName} ${formatDate(date)}`}
        search={t('dataManagement.history.search', 'Search production, card, drive')}
        facets={
          <Facets
            label={t('dataManagement.history.show', 'Show')}
            entries={[
              facet('all', t('dataManagement.history.all', 'All'), entries.length),
              facet('open', t('dataManagement.history.open', 'Not safe yet'), entries.filter(isOpen).length),
              facet('trash', t('dataManagement.history.trash', 'Trash'), trashed.length),
            ]}
          />
        }
        detail={(entry) => (
          <SessionDetailView
            entry={entry}
            onClose={page.close}
            onEdit={() => setEditedId(entry.id)}
            onDelete={() => remove([entry.id])}
            onRestore={() => restore([entry.id])}
          />
        )}
        bulk={(selected) => {
          // The view decides the action for the whole selection: in the trash it can only be
          // restored, elsewhere only deleted.
          const ids = selected.map(({ id }) => id)
          return part === 'trash' ? (
            <Button onClick={() => restore(ids)}>{t('dataManagement.history.restore', 'Restore')}</Button>
          ) : (
            <Button onClick={() => remove(ids)}>{t('dataManagement.history.delete', 'Delete')}</Button>
          )
        }}
        empty={
          !page.query && (
            <EmptyState
              title={
                part === 'trash'
                  ? t('dataManagement.history.trashEmpty', 'The trash is empty')
                  : part === 'open' && entries.length
                    ? t('dataManagement.history.allSafe', 'Every card is safe')
                    : t('dataManagement.empty.title', 'No card copied yet')
              }
              {...(part !== 'trash' &&
                !entries.length && {
                  action: {
                    label: t('dataManagement.copyCard', 'Copy card'),
                    // Offered only outside the trash and when there are no entries at all. An
                    // empty 'open' view with entries present says that every card is safe instead
                    // and has no button.
                    onClick: () => void navigate('/data-management'),
                  },
                })}
            />
          )
        }
      >
        {edited && <SessionEditModal entry={edited} onClose={() => setEditedId(null)} />}
      </ListPage>
    </>
  )
}
