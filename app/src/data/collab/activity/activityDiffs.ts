import { isEqual } from '@/data/changes'
import type { Category, GearItem, ProjectVersion } from '@/types'

export interface ChangedField {
  name: string
  from?: unknown
  to?: unknown
}

export interface ActivityEntry {
  action: string
  targetType: string
  targetId: string
  targetLabel: string
  details?: {
    from?: string
    to?: string
    role?: string
    categoryId?: string
    categoryLabel?: string
    fields?: ChangedField[]
    summary?: string
  }
}

type Categories = readonly Category[]

const mostFields = 6
const comparedFields = [
  ...(['name', 'quantity', 'status', 'details', 'notes', 'cameraAssignments'] as const),
  ...(['providerAssignments', 'price', 'unitPrice'] as const),
]

const byId = <T extends { id: string }>(rows: readonly T[]) => new Map(rows.map((row) => [row.id, row]))

export function diffCategoryActivity(before: Categories, after: Categories): ActivityEntry[] {
  const [old, current] = [byId(before), byId(after)]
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

function changedFields(before: GearItem, after: GearItem) {
  const fields = comparedFields.flatMap((name) =>
    isEqual(before[name], after[name]) ? [] : [{ name, from: before[name], to: after[name] }],
  )
  const more = fields.length - mostFields
  return { fields: fields.slice(0, mostFields), ...(more > 0 && { summary: `+${more} more` }) }
}

export function diffItemActivity(before: Categories, after: Categories): ActivityEntry[] {
  const [old, current] = [byId(before), byId(after)]
  const entry = (action: string, item: GearItem, { id, name }: Category, changes = {}): ActivityEntry => ({
    action,
    targetType: 'item',
    targetId: item.id,
    targetLabel: item.name || 'Item',
    details: { categoryId: id, categoryLabel: name ?? '', ...changes },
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
        const changes = known && known !== item ? changedFields(known, item) : null
        return changes?.fields.length ? [entry('item_edit', item, category, changes)] : []
      }),
    ]
  }
  const gone = before.filter(({ id }) => !current.has(id))
  return [
    ...after.flatMap(inCategory),
    ...gone.flatMap((category) => (category.items ?? []).map((item) => entry('item_delete', item, category))),
  ]
}
