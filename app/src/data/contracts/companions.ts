import { getCurrentUid } from '@/data/auth'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import type { Companions } from '../companions'

export const linksRemovalKind = 'contract-links-delete'

export interface LinksRemoval {
  projectId: string
}

export const companions: Companions = {
  /** Nobody signs a contract of a project that is gone. What was signed by a link binds both sides and stays. */
  async remove({ id }, { reason }) {
    if (reason === 'deleted' && getCurrentUid())
      await enqueueSideEffect(linksRemovalKind, { projectId: id } satisfies LinksRemoval)
  },
}
