import { gearListPlaceOf } from '@/data/devices'
import type { GroupedImport, ImportedGearItem } from '@/data/import'
import germanNames from '@/i18n/de/gearCategoryNames.json'
import { splitCountedName } from '@/shared/utils/countedName'
import { generateId } from '@/shared/utils/generateId'
import { ownValue } from '@/shared/utils/plain'
import { isSameName } from '@/shared/utils/shape'
import type { Category, GearItem, Project, ProviderAssignment } from '@/types'
import { categoryIdFor } from './categoryIdFor'
import { categoryDisplayName } from './categoryNames'
import { defaultCategoryOrder, insertByCategoryOrder } from './categoryOrder'
import { nameWithDays, readNameWithDays } from './dayRemark'
import { clientProvider, type ProviderNameContext, resolveProviderDisplayName } from './providers'
import { mapStatusAlias } from './supplierWords'

interface ImportOptions {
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
    { type: 'owned_user' },
    clientProvider,
  ].map((assignment) => ({ name: resolveProviderDisplayName(assignment, names), assignment }))
}

interface NamedSupplier {
  name: string
  quantity?: number
  provider: KnownProvider | undefined
}

/** Everybody whom a row names, such as "2x Kranich Verleih, 1x Halde Optik". */
function suppliersIn(text: string, providers: readonly KnownProvider[]): NamedSupplier[] {
  const find = (wanted: string) =>
    providers.find(({ name }) => name.toLowerCase() === wanted.trim().toLowerCase())
  const whole = find(text)
  if (whole) return [{ name: whole.name, provider: whole }]
  return text.split(',').flatMap((part) => {
    if (!part.trim()) return []
    const counted = splitCountedName(part)
    const name = (counted?.name ?? part).trim()
    const quantity = Number(counted?.quantity)
    return [{ name, provider: find(name), ...(quantity && { quantity }) }]
  })
}

/** The item from those whom its row names; else as it was read. */
export function withNamedProviders(
  item: ImportedGearItem,
  text: string | undefined,
  providers: readonly KnownProvider[],
): ImportedGearItem {
  const named = suppliersIn(text ?? '', providers)
  if (!named.some(({ provider }) => provider)) return item
  const [own] = item.providerAssignments
  return {
    ...item,
    providerAssignments: named.flatMap(({ name, provider, quantity = item.quantity }) => {
      const type = provider?.assignment.type ?? mapStatusAlias(name)
      const label = type === clientProvider.type ? clientProvider : {}
      return type ? [{ ...own, id: generateId(), quantity, type, ...provider?.assignment, ...label }] : []
    }),
  }
}

/** Whom a row names, though nobody here has that name. */
export const unknownProviders = (text: string, providers: readonly KnownProvider[]): string[] =>
  suppliersIn(text, providers).flatMap(({ name, provider }) =>
    provider || mapStatusAlias(name) ? [] : [name],
  )

/** What a table calls the sections of other departments than camera. */
const departmentWords: readonly (readonly [RegExp, Category['department']])[] = [
  [/light|lamp|licht|leucht/i, 'lighting'],
  [/\bgrip|bühne/i, 'grip'],
  [/audio|sound|\bton\b/i, 'audio'],
]

export const departmentCalled = (name: string): Category['department'] =>
  departmentWords.find(([pattern]) => pattern.test(name))?.[1]

/** The project with all rows of a table on one card of the temporary gear, whatever category they name. */
export const withGearOnCard = (
  project: Project,
  cardId: string,
  { itemsByCategory, unassigned }: GroupedImport,
  makeItem: ImportOptions['makeItem'],
): Project => ({
  ...project,
  temporaryGear: project.temporaryGear.map((card) =>
    card.id === cardId
      ? {
          ...card,
          items: [...card.items, ...[...itemsByCategory.values(), unassigned].flat().map(makeItem)],
        }
      : card,
  ),
})

/** What a German table calls a category that is stored in English, whatever language the screen has. */
const inGerman = (category: string): string =>
  categoryDisplayName((key, name) => String(ownValue(germanNames, key.split('.')[1] ?? '') ?? name), category)

/** The project with the rows of a table, each in the category that the table names, or else where it belongs. */
export function withImportedGear(
  project: Project,
  { itemsByCategory, unassigned }: GroupedImport,
  { makeItem }: ImportOptions,
): Project {
  let { categories, temporaryGear } = project
  const addForDays = (
    text: string,
    card: NonNullable<ReturnType<typeof readNameWithDays>>,
    items: GearItem[],
  ) => {
    // People also write "08.01.2027".
    const names = [text, nameWithDays(card)]
    const index = temporaryGear.findIndex((known) => names.includes(nameWithDays(known)))
    const known = temporaryGear[index]
    temporaryGear = known
      ? temporaryGear.with(index, { ...known, items: [...known.items, ...items] })
      : [...temporaryGear, { id: generateId(), notes: '', ...card, items }]
  }
  const add = (name: string, items: readonly ImportedGearItem[], department?: Category['department']) => {
    const isCalled = (other: string) => isSameName(other, name) || isSameName(inGerman(other), name)
    const rows = items.map(makeItem)
    const index = categories.findIndex((category) => isCalled(category.name))
    const category = categories[index]
    if (category) {
      categories = categories.with(index, { ...category, items: [...category.items, ...rows] })
      return
    }
    const place = { name: defaultCategoryOrder.find(isCalled) ?? name, ...(department && { department }) }
    const id = categoryIdFor({ ...project, categories }, place)
    categories = insertByCategoryOrder(categories, [{ id, notes: '', ...place, items: rows }])
  }
  for (const [name, items] of itemsByCategory) {
    const card = readNameWithDays(name)
    if (card) addForDays(name, card, items.map(makeItem))
    else add(name, items, departmentCalled(name))
  }
  for (const item of unassigned) {
    const { name, department } = gearListPlaceOf(item)
    add(name, [item], department)
  }
  return { ...project, categories, temporaryGear }
}
