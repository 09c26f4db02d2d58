import { getProjectAccess } from '@/core/collab'
import {
  archiveProject,
  createProject,
  deleteProject,
  deletePermanently as deleteProjectPermanently,
  findProject,
  moveToFolder,
  updateProject,
} from '@/core/projects'
import { translate } from '@/i18n'
import type { DashboardActions } from '@/shared/contexts/appContexts'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import type { OpenRecord } from '@/types'

const nothing: OpenRecord = Object.freeze({})

async function deletePermanently(id: string): Promise<void> {
  const { isShared, isOwner } = getProjectAccess(id)
  if (isShared && !isOwner) return (await import('@/core/collab/revokeAccess')).leaveSharedProject(id)
  const name = findProject(id)?.name || translate('project.untitled', 'Untitled project')
  const say = (message: string) => showToast({ type: 'warning', message, duration: 8000 })
  try {
    if (!(await deleteProjectPermanently(id))) {
      say(
        translate(
          'trash.leftovers',
          '{name} is deleted, but some of its files could not be removed from this device.',
          { name },
        ),
      )
    }
  } catch (error) {
    // Most likely a part of the application that this device has yet to fetch.
    reportError({ message: 'A project was not deleted', error, source: 'useDashboardViewModel' })
    say(translate('trash.failed', '{name} could not be deleted. Try again once you are online.', { name }))
  }
}

/** What the dashboard, the trash and the templates page do. */
export const dashboardActions: DashboardActions = {
  // One by one: together they would bring everything that edits projects into the first visit.
  dashboardActions: {
    createProject,
    updateProject,
    archiveProject,
    deleteProject,
    moveToFolder,
  },
  // People and storage places have names of their own only where a backend knows them.
  resolveDisplayName: (uid) => uid,
  resolveStorageSource: (source) => source,
  handleDeletePermanently: deletePermanently,
  handleRestoreProject: (id) => archiveProject(id, false),
  handleRestoreSoftDeleted: (id) => {
    updateProject(id, (project) => ({ ...project, deletedAt: null }), { skipHistory: true })
  },
  workspaceProps: nothing,
}
