import type { LucideIcon } from 'lucide-react'
import type { AnyList, RecordList } from '@/data/recordKind'
import type { Translate } from '@/i18n'
import { scoreField } from '@/shared/utils/searchUtils'
import type { LibraryItem } from '@/types'

/** A text of a record that is searched. */
export interface FieldDescriptor {
  /** Name of the field, such as "notes"; `fieldNames` says how people read it, unless many kinds have it. */
  key: string
  value: string | null | undefined
  /** What people read of it, where the value also has other ways to write the same. */
  shown?: string
  /** How much a match counts; 1 when missing. */
  weight?: number
  /** Helps to find the record by several words, but never alone: "alexa ufer" finds a camera of the project "Ufer". */
  isAround?: boolean
}

export interface FieldMatch {
  field: string
  value: string
  /** What people read of it. */
  shown: string
  score: number
}

export interface FieldMatcher<Entry> {
  /** The fields that fit, the best first. */
  (entry: Entry, terms: readonly string[]): FieldMatch[]
  fieldsOf: (entry: Entry) => readonly FieldDescriptor[]
}

export function fieldMatcher<Entry>(
  fieldsOf: (entry: Entry) => readonly FieldDescriptor[],
): FieldMatcher<Entry> {
  const match = (entry: Entry, terms: readonly string[]) =>
    fieldsOf(entry)
      .flatMap(({ key, value, shown, weight = 1, isAround }) => {
        const score = isAround ? 0 : scoreField(value, terms) * weight
        return value && score > 0 ? { field: key, value, shown: shown ?? value, score } : []
      })
      .sort((a, b) => b.score - a.score)
  return Object.assign(match, { fieldsOf })
}

/** One thing that was found, as the page and the quick search show it. */
export interface SearchResult {
  /** Id that no other result of this kind has. */
  id: string
  name: string
  to: string
  /** Where the thing is, or what tells it from others of its name. */
  place?: string | undefined
  quantity?: number | undefined
  /** Positions of the cameras to which the thing belongs. */
  cameras?: readonly number[]
  /** Project to which the search can be narrowed. */
  project?: { id: string; name: string } | undefined
  /** Category of gear to which the search can be narrowed. */
  category?: string | undefined
  client?: string | undefined
  location?: string | undefined
  itemCount?: number | undefined
  manufacturer?: string | undefined
  role?: string | undefined
  department?: string | undefined
  /** ISO 8601 */
  date?: string | null | undefined
  status?: string | undefined
}

/** What else a kind may need to know. */
export interface SearchSurroundings {
  t: Translate
  /** Every device that the user can choose. */
  devices: readonly LibraryItem[]
  deviceById: (id: string | null | undefined) => LibraryItem | undefined
}

interface KindOptions<Source extends object, Entry extends object> {
  /** Id of the kind, which is also its name in addresses. */
  id: string
  title: (t: Translate) => string
  icon: LucideIcon
  /** Place of the kind among the results; lower ones come first. */
  order: number
  /** The page that shows this kind, as in the route table: without one the kind isn't searched. */
  page: string
  /** The kind of records, which may be a long list, or a function that answers them. */
  records: RecordList<Source & { id: string }> | ((surroundings: SearchSurroundings) => readonly Source[])
  /** Long lists that `readsAlso` and `entriesOf` look into: they are loaded first. */
  needs?: readonly AnyList[]
  /** What is found of a record; none for one that was deleted. Without it that is the record itself. */
  entriesOf?: (record: Source, surroundings: SearchSurroundings) => readonly Entry[]
  /** Lists of which the entries show something too, such as the names of devices: with them they are made anew. */
  readsAlso?: (surroundings: SearchSurroundings) => readonly unknown[]
  match: FieldMatcher<Entry>
  /** Names of fields that no other kind has. */
  fieldNames?: (t: Translate) => Readonly<Record<string, string>>
  toResult: (entry: Entry, surroundings: SearchSurroundings) => SearchResult
}

declare const isKind: unique symbol

/** Made by `searchKind`, which checks its parts against each other. */
export type SearchKind = KindOptions<object, object> & { [isKind]: true }

/** Something that can be searched for, listed in `searchKinds.ts` of its feature. */
export const searchKind = <Source extends object, Entry extends object = Source>(
  options: KindOptions<Source, Entry>,
): SearchKind => options as unknown as SearchKind
