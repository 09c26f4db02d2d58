import { gearListPlaceOf } from '@/data/devices'
import type { GroupedImport, ImportedGearItem } from '@/data/import'
import { splitCountedName } from '@/shared/utils/countedName'
import { generateId } from '@/shared/utils/generateId'
import type { Category, GearItem, Project, ProviderAssignment } from '@/types'
import { defaultCategoryOrder, insertByCategoryOrder } from './categoryOrder'
import { type ProviderNameContext, resolveProviderDisplayName } from './providers'

interface ImportOptions {
  /** How a category is called on screen: a German file names those that are stored in English. */
  showCategory: (name: string) => string
  makeItem: (item: ImportedGearItem) => GearItem
}

export interface KnownProvider {
  name: string
  assignment: Pick<ProviderAssignment, 'type' | 'rentalHouseIds' | 'crewMemberId'>
}

/** The rental houses and the crew under the names that a table gives them. */
export function knownProviders(names: ProviderNameContext): KnownProvider[] {
  const { project, rentalHouses = [] } = names
  return [
    ...rentalHouses.flatMap(({ id }) => (id ? [{ type: 'rental', rentalHouseIds: [id] }] : [])),
    ...(project?.crew ?? []).map(({ id }) => ({ type: 'crewmember', crewMemberId: id })),
  ].map((assignment) => ({ name: resolveProviderDisplayName(assignment, names), assignment }))
}

/** The item from those whom its row names, such as "2x Kranich Verleih, 1x Halde Optik"; else as it was read. */
export function withNamedProviders(
  item: ImportedGearItem,
  text: string | undefined,
  providers: readonly KnownProvider[],
): ImportedGearItem {
  const find = (wanted: string) =>
    providers.find(({ name }) => name.toLowerCase() === wanted.trim().toLowerCase())
  const whole = text && find(text)
  const named = (whole ? [whole.name] : (text ?? '').split(',')).map((part) => {
    const counted = whole ? undefined : splitCountedName(part)
    return { provider: find(counted?.name ?? part), quantity: Number(counted?.quantity) || item.quantity }
  })
  if (!named.some(({ provider }) => provider)) return item
  const [own] = item.providerAssignments
  return {
    ...item,
    providerAssignments: named.flatMap(({ provider, quantity }) =>
      own ? [{ ...own, id: generateId(), quantity, ...provider?.assignment }] : [],
    ),
  }
}

/** What a table calls the sections of other departments than camera. */
const departmentWords: readonly (readonly [RegExp, Category['department']])[] = [
  [/light|lamp|licht|leucht/i, 'lighting'],
  [/\bgrip|bühne/i, 'grip'],
  [/audio|sound|\bton\b/i, 'audio'],
]

/** The project with the rows of a table, each in the category that the table names, or else where it belongs. */
export function withImportedGear(
  project: Project,
  { itemsByCategory, unassigned }: GroupedImport,
  { showCategory, makeItem }: ImportOptions,
): Project {
  let { categories } = project
  const add = (name: string, items: readonly ImportedGearItem[], department?: Category['department']) => {
    const wanted = name.toLowerCase()
    const isCalled = (other: string) =>
      other.toLowerCase() === wanted || showCategory(other).toLowerCase() === wanted
    const rows = items.map(makeItem)
    const index = categories.findIndex((category) => isCalled(category.name))
    const category = categories[index]
    categories = category
      ? categories.with(index, { ...category, items: [...category.items, ...rows] })
      : insertByCategoryOrder(categories, [
          {
            id: generateId(),
            name: defaultCategoryOrder.find(isCalled) ?? name,
            notes: '',
            ...(department && { department }),
            items: rows,
          },
        ])
  }
  for (const [name, items] of itemsByCategory)
    add(name, items, departmentWords.find(([pattern]) => pattern.test(name))?.[1])
  for (const item of unassigned) {
    const { name, department } = gearListPlaceOf(item)
    add(name, [item], department)
  }
  return { ...project, categories }
}
