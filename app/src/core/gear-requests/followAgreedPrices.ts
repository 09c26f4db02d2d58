import { groupBy } from '@common/groupBy'
import { getProjectAccess } from '@/core/collab'
import { findProject, updateProject } from '@/core/projects'
import { type GearRequest, isAgreed, withAgreedPrices } from '@/data/gear-requests'
import { getUserCurrency } from '@/shared/utils/currency'

/**
 * Brings what owners have changed since the agreement into the requester's plans. Has to wait until these are downloaded: an
 * old copy doesn't know which prices somebody has typed.
 */
export function followAgreedPrices(requests: readonly GearRequest[], uid: string): void {
  const agreed = requests.filter((request) => request.requester_user_id === uid && isAgreed(request))
  for (const [projectId, ofProject] of groupBy(agreed, ({ project_id }) => project_id ?? '')) {
    const project = findProject(projectId)
    if (!project || !getProjectAccess(projectId).canEdit) continue
    const followed = { requests: ofProject, currency: getUserCurrency() }
    if (withAgreedPrices(project, followed) === project) continue
    updateProject(projectId, (current) => withAgreedPrices(current, followed), {
      skipHistory: true,
      keepLastEdited: true,
    })
  }
}
