/*
 * Once a project is deleted, queues the takedown of its sent reports, one folder for each data
 * project. Other reasons for removal leave them online.
 */
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import type { Companions } from '../companions'
import { dataProjects } from '../records/dataProjects'
import { takeDownKind } from './services/takeDownReport'

/** Reports that were sent as links. */
export const companions: Companions = {
  async remove(_project, { reason, recordsOf }) {
    if (reason !== 'deleted') return
    for (const { id } of recordsOf(dataProjects)) await enqueueSideEffect(takeDownKind, { path: `${id}/` })
  },
}
