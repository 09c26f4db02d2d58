import { getRecord, updateRecord } from '@/core/records'
import { stampBeforeSharing } from '@/data/projects'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { ownPerson } from '../companies'

/**
 * Everybody reads "owned" as their own. What was planned without an account names nobody, and belongs to whoever begins to
 * share the project; later it could be anybody's.
 */
export function nameOwnGear(projectId: string, uid: string): void {
  if (getRecord(sharedProjects, projectId)) return
  const stamp = { ownerUid: uid, ownerName: ownPerson().name }
  updateRecord(projects, projectId, (project) => stampBeforeSharing(project, stamp), {
    isAutomatic: true,
    keepEditTime: true,
  })
}
