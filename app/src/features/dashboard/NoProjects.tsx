import { useIsDownloaded } from '@/core/records'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { TourOffer } from '@/shared/components/TourOffer'
import { LoadingCards } from './cards/LoadingCards'
import type { useProjectBoard } from './useProjectBoard'
import { useProjectsSyncStatus } from './useProjectsSyncStatus'

type NoProjectsProps = Pick<
  ReturnType<typeof useProjectBoard>,
  'board' | 'projects' | 'filters' | 'folder' | 'isSearching'
> & { onCreate: () => void }

/** Says why there are no projects to see, and what to do about it. */
export function NoProjects({ board, projects, filters, folder, isSearching, onCreate }: NoProjectsProps) {
  const { t } = useTranslation()
  const { isProjectsSyncing } = useProjectsSyncStatus()
  const isDownloaded = useIsDownloaded()
  const { view } = board
  if (isProjectsSyncing) return <LoadingCards />
  if (isSearching) {
    return (
      <EmptyState
        illustration="search"
        title={t('dashboard.empty.search', 'No project matches “{query}”', { query: filters.searchQuery })}
        action={{
          label: t('dashboard.empty.clear', 'Show all projects'),
          onClick: () => filters.setSearchQuery(''),
        }}
      />
    )
  }
  if (view === 'trash') {
    return (
      <EmptyState
        isOfRecords
        title={t('trash.empty.title', 'The trash is empty')}
        description={t(
          'trash.empty.text',
          'Projects that you delete wait here until you remove them for good.',
        )}
      />
    )
  }
  if (!folder && filters.filteredProjects.length) {
    return (
      <EmptyState
        title={t('dashboard.empty.allInFolders', 'All projects are in folders')}
        description={t('dashboard.empty.allInFoldersText', 'Open a folder above to see them.')}
      />
    )
  }
  if (view === 'archived') {
    return (
      <EmptyState
        isOfRecords
        title={t('archived.empty.title', 'Nothing archived')}
        description={t(
          'archived.empty.text',
          'Archive a project when its gear is back. It stays searchable here.',
        )}
      />
    )
  }
  if (folder) {
    return (
      <EmptyState
        isOfRecords
        title={t('dashboard.empty.folder', 'This folder is empty')}
        description={t(
          'dashboard.empty.folderText',
          'Drag a project onto it, or choose “Move to folder” in a project’s menu.',
        )}
      />
    )
  }
  if (!isDownloaded) {
    return (
      <EmptyState
        illustration="list"
        title={t('dashboard.empty.notFetched', 'Your projects aren’t on this device yet')}
        description={t(
          'workspace.missing.notFetchedText',
          'What is in your account comes as soon as the server can be reached.',
        )}
        action={{ label: t('dashboard.new', 'New Project'), onClick: onCreate }}
      />
    )
  }
  if (projects.some(({ archived, deletedAt }) => archived && !deletedAt)) {
    return (
      <EmptyState
        illustration="list"
        title={t('dashboard.empty.allArchived', 'All projects are archived')}
        description={t(
          'dashboard.empty.allArchivedText',
          'You find them under “Archived”, and can begin the next one here.',
        )}
        action={{ label: t('dashboard.new', 'New Project'), onClick: onCreate }}
      />
    )
  }
  return (
    <>
      <TourOffer />
      <EmptyState
        illustration="list"
        title={t('dashboard.empty.title', 'Your first project starts here')}
        description={t(
          'dashboard.empty.text',
          'Name your cameras, and Kelvora works out power, batteries and the gear list for the rental house.',
        )}
        action={{ label: t('dashboard.new', 'New Project'), onClick: onCreate }}
      />
    </>
  )
}
