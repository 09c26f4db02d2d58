import { getProjectAccess } from '@/core/collab'
import { updateProject } from '@/core/projects'
import { getRecords, whenDownloaded } from '@/core/records'
import {
  buildGearRequestStatusMap,
  type GearRequest,
  isRefused,
  type RequestStatusMap,
  requestStateOf,
} from '@/data/gear-requests'
import { isRefusedShare } from '@/data/projects'
import { projects } from '@/data/records/projects'
import type { Category, ProviderAssignment } from '@/types'

/** Notes on a share how its request stands. In a shared project a colleague may have asked: only they know. */
function withAnswer(share: ProviderAssignment, states: RequestStatusMap, isShared: boolean) {
  if (!share?._sharedFromUserId) return share
  const state = requestStateOf(share, states)
  if (!state && isShared) return share
  return isRefusedShare(share) === (!!state && isRefused(state))
    ? share
    : { ...share, _requestStatus: state?.status ?? 'not_requested' }
}

/** Changes the shares in these categories, and answers the very same list where nothing has changed. */
function withAnswers(
  categories: readonly Category[],
  change: (share: ProviderAssignment) => ProviderAssignment,
) {
  let isChanged = false
  const next = categories.map((category) => ({
    ...category,
    items: category.items.map((item) => {
      const shares = item.providerAssignments ?? []
      const answered = shares.map(change)
      if (answered.every((share, place) => share === shares[place])) return item
      isChanged = true
      return { ...item, providerAssignments: answered }
    }),
  }))
  return isChanged ? next : null
}

/**
 * Writes into the gear lists what connections won't lend. Requests are on the server alone, and people also pack without
 * a network, from paper, and in projects that others share with them.
 */
export async function noteRefusals(requests: readonly GearRequest[], uid: string): Promise<void> {
  await whenDownloaded()
  const own = requests.filter(({ requester_user_id }) => requester_user_id === uid)
  for (const { id, categories, temporaryGear } of getRecords(projects)) {
    const states = buildGearRequestStatusMap(own, id)
    const { isShared, canEdit } = getProjectAccess(id)
    if (!canEdit) continue
    const answer = (share: ProviderAssignment) => withAnswer(share, states, isShared)
    const lists = {
      categories: withAnswers(categories, answer),
      temporaryGear: withAnswers(temporaryGear, answer),
    }
    if (!lists.categories && !lists.temporaryGear) continue
    updateProject(
      id,
      (project) => ({
        ...project,
        categories: lists.categories ?? project.categories,
        temporaryGear: lists.temporaryGear ?? project.temporaryGear,
      }),
      { skipHistory: true, keepLastEdited: true },
    )
  }
}
