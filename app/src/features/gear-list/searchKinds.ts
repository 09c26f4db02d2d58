import { ListChecks, Rows3 } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { camerasOf, categoryDisplayName, detailsOf, searchedNotes, summaryOf } from '@/data/projects'
import { projects } from '@/data/records/projects'
import type { Translate } from '@/i18n'
import { formatDateSpan } from '@/shared/utils/dates'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'
import type { Category, GearItem, Project } from '@/types'
import { statusName } from './gearWords'

interface ListedItem {
  project: Project
  category: string
  /** The same for all rows of a category. */
  place: string
  details: string
  item: GearItem
}

const matchProjectItems = fieldMatcher(({ project, category, details, item }: ListedItem) => [
  { key: 'name', value: item.name, weight: FIELD_WEIGHTS['item.name'] },
  { key: 'details', value: details, weight: FIELD_WEIGHTS['item.details'] },
  { key: 'notes', value: searchedNotes(item), weight: FIELD_WEIGHTS.notes },
  { key: 'category', value: category, weight: FIELD_WEIGHTS['library.category'] },
  { key: 'project', value: project.name, isAround: true },
])

interface ListedCategory {
  project: Project
  category: Category
  name: string
}

const matchCategory = fieldMatcher(({ project, category, name }: ListedCategory) => [
  { key: 'name', value: name, weight: FIELD_WEIGHTS['category.name'] },
  { key: 'notes', value: category.notes, weight: FIELD_WEIGHTS.notes },
  { key: 'project', value: project.name, isAround: true },
])

const categoriesOf = ({ deletedAt, categories, temporaryGear }: Project): readonly Category[] =>
  deletedAt ? [] : [...(categories ?? []), ...(temporaryGear ?? [])]

const placeOf = ({ id, name }: Project, t: Translate) => ({
  id,
  name: name || t('project.untitled', 'Untitled project'),
})

/** The days tell jobs apart that have the same gear and, for one customer, nearly the same name. */
function placeOfItem(project: Project, category: string, t: Translate): string {
  const { shootingDays } = summaryOf(project)
  const days = formatDateSpan(shootingDays[0], shootingDays.at(-1))
  return [placeOf(project, t).name, days, category].filter(Boolean).join(', ')
}

const listOf = ({ id }: Project) => `/project/${encodeURIComponent(id)}?tab=gear-list`

export const searchKinds = [
  searchKind<Project, ListedItem>({
    id: 'item',
    title: (t) => t('quickSwitcher.items', 'Gear in projects'),
    icon: ListChecks,
    order: 10,
    page: '/project/:projectId',
    records: projects,
    entriesOf: (project, { t }) =>
      categoriesOf(project).flatMap(({ name, items }) => {
        const category = categoryDisplayName(t, name)
        const place = placeOfItem(project, category, t)
        return (items ?? []).flatMap((item) =>
          item.name ? { project, category, place, details: detailsOf(t, item), item } : [],
        )
      }),
    match: matchProjectItems,
    toResult: ({ project, category, place, item }, { t, deviceById }) => ({
      id: `${project.id}/${item.id}`,
      name: item.name,
      to: `${listOf(project)}&focus=item:${encodeURIComponent(item.id)}`,
      quantity: item.quantity,
      cameras: camerasOf(item).map(({ index }) => index),
      place,
      project: placeOf(project, t),
      category,
      manufacturer: deviceById(item.deviceLibraryItemId)?.brand,
      status: item.status && statusName(t, item.status),
    }),
  }),
  searchKind<Project, ListedCategory>({
    id: 'category',
    title: (t) => t('search.kind.category', 'Categories in gear lists'),
    icon: Rows3,
    order: 120,
    page: '/project/:projectId',
    records: projects,
    entriesOf: (project, { t }) =>
      categoriesOf(project).map((category) => ({
        project,
        category,
        name: categoryDisplayName(t, category.name),
      })),
    match: matchCategory,
    toResult: ({ project, category, name }, { t }) => ({
      id: `${project.id}/${category.id}`,
      name,
      to: `${listOf(project)}&focus=category:${encodeURIComponent(category.id)}`,
      place: placeOf(project, t).name,
      project: placeOf(project, t),
      itemCount: category.items?.length ?? 0,
    }),
  }),
]
