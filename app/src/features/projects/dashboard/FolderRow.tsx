/*
 * Draws the folders as a row of buttons that also carry the data-folder marks for dropping. The
 * folders come from the board and the projects from its filters, so the number beside a folder
 * tells how many filtered projects lie in it. Pressing a folder hands its id to openFolder, and
 * the first button hands over null to leave the open one. Only the open folder gets a menu, and
 * deleting through it leaves the folder too.
 */
import { ChevronLeft, Ellipsis, Folder, Plus } from 'lucide-react'
import type { CSSProperties } from 'react'
import { useTranslation } from '@/i18n'
import { noFolder } from '../hooks/dashboard/handleProjectDragEnd'
import { OnFirstPress } from './OnFirstPress'
import { FolderMenu } from './onDemand'
import type { useProjectBoard } from './useProjectBoard'

/** With fewer projects nobody needs folders; a card's menu still offers them. */
const foldersFrom = 12

type FolderRowProps = Pick<
  ReturnType<typeof useProjectBoard>,
  'board' | 'filters' | 'folder' | 'folderOf' | 'openFolder'
>

/** The folders as doors and as places to drop a project on. */
export function FolderRow({ board, filters, folder: open, folderOf, openFolder }: FolderRowProps) {
  const { t } = useTranslation()
  const { folders, openDialog } = board
  const { filteredProjects } = filters
  // Eleven projects without a folder show no row; twelve projects, or a single folder, do.
  // Filtered projects are counted, so while no folder exists a narrow filter can hide the row.
  if (!folders.length && filteredProjects.length < foldersFrom) return null
  const counts = new Map<string, number>()
  for (const { folderId } of filteredProjects) {
    // A project for which folderOf finds no folder is counted nowhere. A folder without matches
    // gets no entry in the map and shows 0 below.
    const id = folderOf(folderId)?.id
    if (id) counts.set(id, (counts.get(id) ?? 0) + 1)
  }
  // The open folder is recognised by identity, so it has to be an object out of the board's
  // folders; an equal copy would get neither aria-current nor a menu.
  return (
    <nav className="folders" aria-label={t('dashboard.folder.label', 'Folders')}>
      {open && (
        <button type="button" className="folder" data-folder={noFolder} onClick={() => openFolder(null)}>
          <ChevronLeft />
          <b className="clip">{t('dashboard.folder.up', 'All folders')}</b>
        </button>
      )}
      {folders.map((folder) => (
        <div
          key={folder.id}
          className="folder"
          data-folder={folder.id}
          style={{ '--folder': folder.color } as CSSProperties}
        >
          <button
            type="button"
            aria-current={folder === open ? 'true' : undefined}
            onClick={() => openFolder(folder.id)}
          >
            <Folder />
            <b className="clip">{folder.name}</b>
            <span className="muted">{counts.get(folder.id) ?? 0}</span>
          </button>
          {folder === open && (
            <OnFirstPress
              button={
                <button
                  type="button"
                  className="ui-button quiet icon sm"
                  aria-label={t('dashboard.menu.label', 'Actions for {name}', { name: folder.name })}
                >
                  <Ellipsis />
                </button>
              }
            >
              {(trigger) => (
                <FolderMenu trigger={trigger} folder={folder} onDeleted={() => openFolder(null)} />
              )}
            </OnFirstPress>
          )}
        </div>
      ))}
      <button
        type="button"
        className="folder is-new"
        onClick={() => openDialog({ kind: 'new-folder', ids: [] })}
      >
        <Plus />
        {t('dashboard.folder.new', 'New folder')}
      </button>
    </nav>
  )
}
