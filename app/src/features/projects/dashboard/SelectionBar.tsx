/*
 * Offers bulk actions that depend on the view: the trash restores or deletes permanently, the
 * other views move, archive or unarchive, and delete. The ids come from the parent, while the
 * view, the shown ids and the state of deletion come from the board context. Restoring, archiving
 * and unarchiving go through one wrapper that also empties the selection.
 */
import { Archive, ArchiveRestore, FolderInput, RotateCcw, Trash2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { BulkBar, Button, Menu } from '@/shared/components'
import { useBoard } from './boardContext'
import { useFolderItems } from './ProjectMenu'
import { archive, restore, unarchive } from './projectActions'
import { selectionId } from './useProjectBoard'

interface SelectionBarProps {
  ids: readonly string[]
  select: (ids: readonly string[]) => void
}

/** What can be done with all selected projects. */
export default function SelectionBar({ ids, select }: SelectionBarProps) {
  const { t } = useTranslation()
  const { view, shownIds, openDialog, deleteConfirmationId, initDelete } = useBoard()
  // Called in the trash too, where no menu shows the items: a hook has to run in each render.
  const folderItems = useFolderItems(ids, undefined)
  /** Done with them: they may be gone from this view. */
  const run = (action: (ids: readonly string[]) => void) => () => {
    // Works on the ids of the render that made the handler, so emptying the selection afterwards
    // takes nothing away from the action.
    action(ids)
    select([])
  }
  // "Select all" goes away once as many are selected as are shown. Deleting permanently only opens
  // a dialog and leaves the selection as it is here. The other delete button passes selectionId in
  // place of a project's id, and asks "Delete?" while that id is the one waiting for confirmation.
  return (
    <BulkBar count={ids.length} onClear={() => select([])}>
      {ids.length < shownIds.length && (
        <Button variant="quiet" onClick={() => select(shownIds)}>
          {t('dashboard.bulk.all', 'Select all')}
        </Button>
      )}
      {view === 'trash' ? (
        <>
          <Button icon={RotateCcw} onClick={run(restore)}>
            {t('trash.restore', 'Restore')}
          </Button>
          <Button icon={Trash2} onClick={() => openDialog({ kind: 'purge', ids })}>
            {t('trash.delete', 'Delete permanently')}
          </Button>
        </>
      ) : (
        <>
          <Menu
            side="top"
            trigger={<Button icon={FolderInput}>{t('dashboard.bulk.move', 'Move')}</Button>}
            items={folderItems}
          />
          {view === 'archived' ? (
            <Button icon={ArchiveRestore} onClick={run(unarchive)}>
              {t('dashboard.menu.unarchive', 'Make active')}
            </Button>
          ) : (
            <Button icon={Archive} onClick={run(archive)}>
              {t('dashboard.menu.archive', 'Archive')}
            </Button>
          )}
          <Button icon={Trash2} onClick={() => initDelete(selectionId)}>
            {deleteConfirmationId === selectionId
              ? t('dashboard.menu.deleteNow', 'Delete?')
              : t('dashboard.menu.delete', 'Delete')}
          </Button>
        </>
      )}
    </BulkBar>
  )
}
