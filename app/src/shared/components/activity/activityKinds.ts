/*
 * Sorts the actions of the activity log into four kinds and lists those kinds as translated
 * choices. ActivityKind follows the keys of the table by itself, but a new kind appears among the
 * choices only when it is added there too.
 */
import type { Translate } from '@/i18n'

/** What belongs together for somebody who looks for an edit. */
export const activityKinds = {
  gear: ['category_add', 'category_delete', 'category_rename', 'item_add', 'item_delete', 'item_edit'],
  details: ['field_edit', 'row_add', 'row_delete'],
  people: ['member_add', 'member_remove', 'role_change'],
  versions: ['version_create'],
} as const

export type ActivityKind = keyof typeof activityKinds

export const activityKindOptions = (t: Translate): { value: ActivityKind; label: string }[] => [
  { value: 'gear', label: t('activityFeed.kinds.gear', 'Gear list') },
  { value: 'details', label: t('activityFeed.kinds.details', 'Project details') },
  { value: 'people', label: t('activityFeed.kinds.people', 'Members') },
  { value: 'versions', label: t('activityFeed.kinds.versions', 'Versions') },
]
