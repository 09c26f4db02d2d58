import { isEqual } from '@/shared/utils/difference'
import type { Category, GearItem, ProjectVersion } from '@/types'
import { type ActivityEntry, type ChangedField, firstOf } from './activityEntry'

type Categories = readonly Category[]

const comparedFields = [
  'name',
  'quantity',
  'status',
  'details',
  'notes',
  'cameraAssignments',
  'providerAssignments',
  'price',
  'unitPrice',
  'alternativeName',
  'alternativeReason',
] as const

const byId = <T extends { id: string }>(rows: readonly T[]) => new Map(rows.map((row) => [row.id, row]))

export function diffCategoryActivity(before: Categories, after: Categories): ActivityEntry[] {
  const old = byId(before)
  const current = byId(after)
  const entry = (action: string, { id, name }: Category): ActivityEntry => ({
    action,
    targetType: 'category',
    targetId: id,
    targetLabel: name || 'Untitled category',
  })
  return [
    ...after.filter(({ id }) => !old.has(id)).map((category) => entry('category_add', category)),
    ...before.filter(({ id }) => !current.has(id)).map((category) => entry('category_delete', category)),
    ...after.flatMap((category) => {
      const from = old.get(category.id)?.name ?? ''
      const to = category.name ?? ''
      if (!old.has(category.id) || from === to) return []
      return [{ ...entry('category_rename', { ...category, name: to || from }), details: { from, to } }]
    }),
  ]
}

export const diffVersionActivity = (
  before: readonly ProjectVersion[] = [],
  after: readonly ProjectVersion[] = [],
): ActivityEntry[] =>
  after
    .filter(({ id }) => !before.some((known) => known.id === id))
    .map(({ id, version }) => ({
      action: 'version_create',
      targetType: 'version',
      targetId: id,
      targetLabel: `v${version}`,
    }))

/**
 * Who owns a person's own gear is written there by the application, once they open the list; and the only provider of a
 * row has as many as the row.
 */
const providersOf = ({ providerAssignments: all }: GearItem) =>
  all?.map((one) => ({
    ...one,
    ownerUid: undefined,
    ownerName: undefined,
    joinedIds: undefined,
    quantity: all.length > 1 ? one.quantity : undefined,
  }))

function changedFields(before: GearItem, after: GearItem) {
  const told = (item: GearItem, name: (typeof comparedFields)[number]) =>
    name === 'providerAssignments' ? providersOf(item) : item[name]
  return comparedFields.flatMap((name) =>
    isEqual(told(before, name), told(after, name)) ? [] : [{ name, from: before[name], to: after[name] }],
  )
}

export function diffItemActivity(before: Categories, after: Categories): ActivityEntry[] {
  const old = byId(before)
  const current = byId(after)
  const entry = (
    action: string,
    item: GearItem,
    { id, name }: Category,
    changed?: readonly ChangedField[],
  ): ActivityEntry => ({
    action,
    targetType: 'item',
    targetId: item.id,
    targetLabel: item.name || 'Item',
    details: { categoryId: id, categoryLabel: name ?? '', ...(changed && firstOf(changed)) },
    ...(changed && { changed }),
  })
  const inCategory = (category: Category) => {
    const was = byId(old.get(category.id)?.items ?? [])
    const now = byId(category.items ?? [])
    return [
      ...[...now.values()].filter(({ id }) => !was.has(id)).map((item) => entry('item_add', item, category)),
      ...[...was.values()]
        .filter(({ id }) => !now.has(id))
        .map((item) => entry('item_delete', item, category)),
      ...[...now.values()].flatMap((item) => {
        const known = was.get(item.id)
        const changed = known && known !== item ? changedFields(known, item) : []
        return changed.length ? [entry('item_edit', item, category, changed)] : []
      }),
    ]
  }
  const gone = before.filter(({ id }) => !current.has(id))
  return [
    ...after.flatMap(inCategory),
    ...gone.flatMap((category) => (category.items ?? []).map((item) => entry('item_delete', item, category))),
  ]
}
