import type { ShootingDay } from '@/data/records/shootingDays'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { reportError } from '@/shared/services/logger'
import { reportPathOf } from './uploadShootingReport'

export const takeDownKind = 'shooting-report-take-down'

/** For a day that was deleted: as soon as the server can be had, the link of its report leads nowhere. */
export async function takeDownReport({ id, dataProjectId }: ShootingDay): Promise<void> {
  try {
    await enqueueSideEffect(takeDownKind, { path: reportPathOf(dataProjectId, id) })
  } catch (error) {
    reportError({ message: 'The link of a report was not withdrawn', error, source: 'takeDownReport' })
  }
}
