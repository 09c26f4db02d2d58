/*
 * Offers the actions for a selection of projects by the board's view: restore or purge in the
 * trash, elsewhere move, delete, and archive or unarchive. Restoring, moving and archiving go
 * through `run`, which acts on the ids and then empties the selection. The other two don't:
 * purging is left to a dialog that gets the ids, and deleting goes through the board's
 * confirmation, with `selectionId` in place of a project id.
 */
import { Archive, ArchiveRestore, FolderInput, RotateCcw, Trash2 } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from '@/i18n'
import { BulkBar, Button, Menu } from '@/shared/components'
import { archive, restore, unarchive } from '@/shared/hooks/projects/projectActions'
import { useBoard } from './boardContext'
import { useFolderItems } from './cards/ProjectMenu'
import { selectionId } from './useProjectBoard'

interface SelectionBarProps {
  ids: readonly string[]
  /**
   * Replaces the whole selection; an empty list ends it.
   */
  select: (ids: readonly string[]) => void
}

/** What can be done with all selected projects. */
export default function SelectionBar({ ids, select }: SelectionBarProps) {
  const { t } = useTranslation()
  const { view, shownIds, openDialog, deleteConfirmationId, initDelete } = useBoard()
  /** Done with them: they may be gone from this view. */
  const run = (action: (ids: readonly string[]) => void) => () => {
    // Acts first, with the ids of this render, and clears the selection afterwards.
    action(ids)
    select([])
  }
  // With `undefined` as the current folder, no folder is disabled and “No folder” isn't offered.
  // Real entries are wrapped so that choosing one also clears the selection; lines and left-out
  // entries pass through as they are.
  const folderItems = useFolderItems(ids, undefined).map((item) =>
    item && item !== 'line' ? { ...item, onSelect: run(() => item.onSelect?.()) } : item,
  )
  // Single cards use the same `deleteConfirmationId`, so it is compared with `selectionId`: a card
  // that waits for its second press must not turn this button into the question.
  const isArmed = deleteConfirmationId === selectionId
  return (
    <BulkBar count={ids.length} onClear={() => select([])}>
      {ids.length < shownIds.length && (
        <Button variant="quiet" className="desk" onClick={() => select(shownIds)}>
          {t('dashboard.bulk.all', 'Select all')}
        </Button>
      )}
      {view === 'trash' ? (
        <>
          <Action icon={RotateCcw} label={t('trash.restore', 'Restore')} onClick={run(restore)} />
          <Action
            icon={Trash2}
            label={t('trash.delete', 'Delete permanently')}
            onClick={() => openDialog({ kind: 'purge', ids })}
          />
        </>
      ) : (
        <>
          <Menu
            side="top"
            trigger={<Action icon={FolderInput} label={t('dashboard.bulk.move', 'Move')} />}
            items={folderItems}
          />
          {view === 'archived' ? (
            <Action
              icon={ArchiveRestore}
              label={t('dashboard.menu.unarchive', 'Make active')}
              onClick={run(unarchive)}
            />
          ) : (
            <Action
              icon={Archive}
              label={t('dashboard.menu.archive', 'Archive')}
              className={isArmed ? 'desk' : undefined} // Phones hide the button, which makes room for the question.
              onClick={run(archive)}
            />
          )}
          <Action
            icon={isArmed ? undefined : Trash2}
            label={isArmed ? t('dashboard.menu.deleteNow', 'Delete?') : t('dashboard.menu.delete', 'Delete')}
            isWordy={isArmed}
            variant={isArmed ? 'danger' : undefined}
            className={isArmed ? 'narrow max-md:px-2' : undefined}
            onClick={() => initDelete(selectionId)}
          />
        </>
      )}
    </BulkBar>
  )
}

interface ActionProps extends ComponentProps<typeof Button> {
  /**
   * Shown as text and also set as `aria-label`, so the button keeps its name where phones hide the
   * words.
   */
  label: string
  /** Shows the words of the buttons on phones, too. */
  isWordy?: boolean
}

/** On phones just the icon, which the menu of a card shows with its words. */
const Action = ({ label, isWordy = false, ...rest }: ActionProps) => (
  <Button {...rest} aria-label={label}>
    <span className={isWordy ? undefined : 'desk'}>{label}</span>
  </Button>
)
