import { getCurrentUid } from '@/data/auth'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { translate } from '@/i18n'
import type { Companions } from '../companions'
import { noteClosed } from './closedProjects'
import { callOffKind, type GearCallOff } from './services/callOffGear'

export const companions: Companions = {
  /**
   * Whoever lends gear to a project keeps it booked, until they hear that nobody needs it. Others may go on with a project
   * that is closed to its borrower: that person decides.
   */
  async remove({ id: projectId }, { reason }) {
    if (reason === 'left') noteClosed(projectId)
    if (reason !== 'deleted' || !getCurrentUid()) return
    const message = translate('gearRequest.projectDeleted', 'The project was deleted.')
    await enqueueSideEffect(callOffKind, { projectId, message } satisfies GearCallOff)
  },
}
