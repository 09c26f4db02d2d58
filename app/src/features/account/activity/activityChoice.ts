import { dayMs } from '@common/wallTime'
import type { OwnActivityFilter } from '@/data/collab/activity/ownActivity'
import { type ActivityKind, activityKinds } from '@/shared/components/activity/activityKinds'

/** What the page shows. No kinds and no projects stand for all of them. */
export interface ActivityChoice {
  /** Days before now; 0 for all that is kept. */
  days: number
  kinds: readonly ActivityKind[]
  projects: readonly string[]
}

export const firstChoice: ActivityChoice = { days: 30, kinds: [], projects: [] }

export const toOwnFilter = ({ days, kinds, projects }: ActivityChoice, now: number): OwnActivityFilter => ({
  actions: kinds.flatMap((kind) => activityKinds[kind]),
  projects,
  from: days ? new Date(now - days * dayMs).toISOString() : undefined,
})
