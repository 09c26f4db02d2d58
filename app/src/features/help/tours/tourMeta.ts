/** In the order in which the list of tours shows them. */
export const tourGroups = ['begin', 'project', 'gear', 'people', 'business', 'tools', 'data'] as const
export type TourGroup = (typeof tourGroups)[number]

/** What somebody has to have before a tour can show anything. */
export type TourNeed = 'project' | 'ownedGear' | 'account'

interface TourMeta {
  group: TourGroup
  /** Where help offers it, as `topicMeta` names pages. */
  page: string
  needs?: TourNeed
}

/** What a tour's file doesn't say. */
export const tourMeta: ReadonlyMap<string, TourMeta> = new Map<string, TourMeta>([
  ['first-time-setup', { group: 'begin', page: '/' }],
])
