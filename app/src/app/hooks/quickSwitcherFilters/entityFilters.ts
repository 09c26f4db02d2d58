import type { Contact } from '@/data/records/contacts'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { FIELD_WEIGHTS, scoreField } from '@/shared/utils/searchUtils'
import type { Category, GearItem, LibraryItem, Project } from '@/types'
import { type RecencyKind, recencyBonus } from './recency'

type Tokens = readonly string[]
type Field = readonly [text: string | null | undefined, weight: number]

const collator = new Intl.Collator()
const byName = (a: string | undefined, b: string | undefined) => collator.compare(a ?? '', b ?? '')

// Gear lists repeat the names of their items: each text is scored once per query.
const scores = new WeakMap<Tokens, Map<number, Map<string, number>>>()

/** The scores that a query has given to texts so far, in fields of this weight. */
function knownScores(tokens: Tokens, weight: number): Map<string, number> {
  const ofQuery = scores.get(tokens) ?? new Map<number, Map<string, number>>()
  scores.set(tokens, ofQuery)
  const known = ofQuery.get(weight) ?? new Map<string, number>()
  ofQuery.set(weight, known)
  return known
}

function createScorer(tokens: Tokens, weight: number) {
  const known = knownScores(tokens, weight)
  return (text: string | null | undefined): number => {
    if (!text) return 0
    let score = known.get(text)
    if (score === undefined) {
      score = scoreField(text, tokens, { fieldWeight: weight })
      known.set(text, score)
    }
    return score
  }
}

interface Rule<Entry, Options> {
  kind: RecencyKind
  limit: number
  /** What is compared of a record; null leaves it out. */
  fieldsOf: (record: Entry) => readonly Field[] | null
  /** The name decides between equally good records. */
  nameOf: (record: Entry) => string | undefined
  boostOf?: (record: Entry, options: Options) => number
}

/** The best records of one kind for the words of a query, the best first. */
function createFilter<Entry extends object, Options extends object = object>({
  kind,
  limit: usual,
  fieldsOf,
  nameOf,
  boostOf,
}: Rule<Entry, Options>) {
  return <Row extends Entry>(
    records: readonly Row[] | null | undefined,
    queryTokens: Tokens,
    limit = usual,
    options = {} as Options,
  ): Row[] => {
    if (!Array.isArray(records)) return []
    const scorers = new Map<number, ReturnType<typeof createScorer>>()
    const scorerFor = (weight: number) => {
      const scorer = scorers.get(weight) ?? createScorer(queryTokens, weight)
      scorers.set(weight, scorer)
      return scorer
    }
    return (records as readonly Row[])
      .flatMap((record) => {
        let best = 0
        for (const [text, weight] of fieldsOf(record) ?? []) best = Math.max(best, scorerFor(weight)(text))
        if (best <= 0) return []
        return { record, score: best + recencyBonus(kind, record) + (boostOf?.(record, options) ?? 0) }
      })
      .sort((a, b) => b.score - a.score || byName(nameOf(a.record), nameOf(b.record)))
      .slice(0, limit)
      .map(({ record }) => record)
  }
}

interface ProjectFilterOptions {
  /** Further points for a project that fits. */
  personalBoost?: (project: Project) => number
}

export const filterProjects = createFilter<Project, ProjectFilterOptions>({
  kind: 'project',
  limit: 8,
  fieldsOf: ({ name, client, deletedAt }) =>
    deletedAt
      ? null
      : [
          [name, FIELD_WEIGHTS.name],
          [client, FIELD_WEIGHTS.client],
        ],
  nameOf: ({ name }) => name,
  boostOf: (project, { personalBoost }) => personalBoost?.(project) ?? 0,
})

export const filterContacts = createFilter<Contact>({
  kind: 'contact',
  limit: 10,
  fieldsOf: ({ name, role, email }) => [
    [name, FIELD_WEIGHTS['contact.name']],
    [role, FIELD_WEIGHTS['contact.role']],
    [email, 1],
  ],
  nameOf: ({ name }) => name,
})

export const filterOwnedGear = createFilter<OwnedGearItem>({
  kind: 'ownedGear',
  limit: 10,
  fieldsOf: ({ label, serial_numbers, serial_number }) => [
    [label, FIELD_WEIGHTS['ownedGear.label']],
    [serial_numbers?.filter(Boolean).join(' ') || serial_number, FIELD_WEIGHTS['ownedGear.serialNumber']],
  ],
  nameOf: ({ label }) => label,
})

export const filterRentalHouses = createFilter<UserRentalHouse>({
  kind: 'rentalHouse',
  limit: 10,
  fieldsOf: ({ name, city, contact_person }) => [
    [name, FIELD_WEIGHTS['rentalHouse.name']],
    [city, FIELD_WEIGHTS['rentalHouse.city']],
    [contact_person, FIELD_WEIGHTS['rentalHouse.contactPerson']],
  ],
  nameOf: ({ name }) => name,
})

/** A device with the name of its category as the user reads it. */
export type NamedDevice = LibraryItem & { _categoryName?: string }

export const filterDeviceLibrary = createFilter<NamedDevice>({
  kind: 'library',
  limit: 10,
  fieldsOf: ({ name, brand, _categoryName, aliases }) => [
    [name, 2],
    [brand, 1.5],
    [_categoryName, 1],
    ...(aliases?.length ? [[aliases.join(' '), 2] as const] : []),
  ],
  nameOf: ({ name }) => name,
})

export const filterTimesheetProjects = createFilter<TimesheetProject>({
  kind: 'project',
  limit: 5,
  fieldsOf: ({ name, productionCompany, department }) => [
    [name, 2],
    [productionCompany, 1.5],
    [department, 1],
  ],
  nameOf: ({ name }) => name,
})

/** A row of a gear list that was found, and where it stands. */
export interface ItemMatch {
  project: Project
  category: Category
  item: GearItem
  score: number
}

export const byItemMatch = (a: ItemMatch, b: ItemMatch): number =>
  b.score - a.score || byName(a.item.name, b.item.name)

/** All items that fit, in the order of their lists. */
export function filterProjectItems(
  projects: readonly Project[] | null | undefined,
  queryTokens: Tokens,
): ItemMatch[] {
  if (!Array.isArray(projects)) return []
  const scoreName = createScorer(queryTokens, FIELD_WEIGHTS['item.name'])
  const scoreCategory = createScorer(queryTokens, FIELD_WEIGHTS['category.name'])
  const scoreProject = createScorer(queryTokens, FIELD_WEIGHTS.name / 2)
  const matches: ItemMatch[] = []
  for (const project of projects as readonly Project[]) {
    if (project.deletedAt) continue
    const bonus = recencyBonus('project', project)
    const ofProject = scoreProject(project.name)
    for (const category of project.categories ?? []) {
      const ofPlace = Math.max(ofProject, scoreCategory(category.name))
      for (const item of category.items ?? []) {
        if (!item.name) continue
        const best = Math.max(ofPlace, scoreName(item.name))
        if (best > 0) matches.push({ project, category, item, score: best + bonus })
      }
    }
  }
  return matches
}
