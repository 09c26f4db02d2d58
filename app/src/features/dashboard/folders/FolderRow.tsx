import { ChevronLeft, Folder, Plus } from 'lucide-react'
import type { CSSProperties } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { ActionsOnFirstPress } from '@/shared/components/OnFirstPress'
import { classNames } from '@/shared/utils/classNames'
import { noFolder } from '../handleProjectDragEnd'
import { FolderMenu } from '../onDemand'
import { useBoardViews, viewAddresses } from '../useBoardViews'
import type { useProjectBoard } from '../useProjectBoard'
import './FolderRow.css'

/** The number of projects from which folders are offered here; a card's menu always has them. */
const foldersFrom = 12

type FolderRowProps = Pick<
  ReturnType<typeof useProjectBoard>,
  'board' | 'projects' | 'filters' | 'folder' | 'folderOf' | 'openFolder'
>

/** The folders as doors and as places to drop a project on. On phones the archive and the trash stand beside them. */
export function FolderRow({ board, projects, filters, folder: open, folderOf, openFolder }: FolderRowProps) {
  const { t } = useTranslation()
  const { folders, openDialog } = board
  const { filteredProjects } = filters
  const doors = useBoardViews(projects).filter(({ value, count }) => value !== 'active' && count > 0)
  const hasDoors = board.view === 'active' && !open && doors.length > 0
  const hasFolders = folders.length > 0 || filteredProjects.length >= foldersFrom
  if (!hasFolders && !hasDoors) return null
  const counts = new Map<string, number>()
  for (const { folderId } of filteredProjects) {
    const id = folderOf(folderId)?.id
    if (id) counts.set(id, (counts.get(id) ?? 0) + 1)
  }
  return (
    <nav
      className={classNames('folders', !hasFolders && 'phone')}
      aria-label={t('dashboard.folder.label', 'Folders')}
    >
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
            <ActionsOnFirstPress
              label={t('dashboard.menu.label', 'Actions for {name}', { name: folder.name })}
            >
              {(trigger) => (
                <FolderMenu trigger={trigger} folder={folder} onDeleted={() => openFolder(null)} />
              )}
            </ActionsOnFirstPress>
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
      {hasDoors &&
        doors.map(({ value, label, icon: Icon, count }) => (
          <Link key={value} to={viewAddresses[value]} className="folder phone">
            <Icon />
            <b>{label}</b>
            <span className="muted">{count}</span>
          </Link>
        ))}
    </nav>
  )
}
