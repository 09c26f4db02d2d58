import type { ShootingDay } from '@/data/records/shootingDays'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { reportError } from '@/shared/services/logger'
import { reportPathOf } from './uploadShootingReport'

export const takeDownKind = 'shooting-report-take-down'

/** Takes down the report of a day that was deleted: as soon as the server can be had, its link leads nowhere. */
export async function takeDownReport({ id, dataProjectId }: ShootingDay): Promise<void> {
  try {
    await enqueueSideEffect(takeDownKind, { path: reportPathOf(dataProjectId, id) })
  } catch (error) {
    reportError({ message: 'The link of a report was not withdrawn', error, source: 'takeDownReport' })
  }
}
