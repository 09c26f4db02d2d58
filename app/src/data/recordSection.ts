import { type Shapes, withFields } from '@/shared/utils/shape'
import type { GearItem, ProjectSections } from '@/types'
import type { References } from './recordKind'
import type { Preferences } from './records/preferences'

/** What whoever saves a template may leave out, in the order in which it is asked. */
export const templateGroups = [
  'crew',
  'schedule',
  'checklists',
  'rules',
  'places',
  'folders',
  'budget',
] as const
export type TemplateGroup = (typeof templateGroups)[number]

export interface SectionOptions<T> {
  /** Brings what is stored there into shape, as `read` of a kind does. Not asked where nothing is stored. */
  read?: (stored: unknown) => T
  /** The value as long as nothing is stored; without it the field is missing till then. */
  empty?: () => T
  /** Names the kind whose ids it holds, or its fields that hold ids, at any depth. */
  refersTo?: string | References
  /** Whether a project's section belongs to the set-up that its templates take over: always, or with its group. */
  inTemplates?: true | TemplateGroup
  /** What members of a project read about each other's edits there: all, or these fields of its rows. */
  toldToMembers?: true | readonly string[]
  /** A long list of rows, of which each is saved by itself. */
  isLong?: boolean
}

/** A field of a record that has a file of its own. */
export interface RecordSection extends SectionOptions<unknown> {
  readonly field: string
}

const sectionOf =
  <Sections>() =>
  <Field extends keyof Sections & string>(
    field: Field,
    options: SectionOptions<NonNullable<Sections[Field]>> = {},
  ) => ({ ...options, field })

export const projectSection = sectionOf<ProjectSections>()
export const preferenceSection = sectionOf<Preferences>()

/** What a feature adds to each row of a gear list. The fields stand in the row itself. */
export interface GearRowSection {
  shapes: Shapes<GearItem>
  refersTo: References
}

export const rowSection = ({ shapes = {}, refersTo = {} }: Partial<GearRowSection> = {}): GearRowSection => ({
  shapes,
  refersTo,
})

/** Collects the sections from the files of a folder. */
export const sectionsIn = (modules: Record<string, object>): readonly RecordSection[] =>
  Object.values(modules).flatMap((module) =>
    Object.values(module).filter((value) => typeof value === 'object' && value !== null && 'field' in value),
  )

export function readSections<T extends object>(stored: T, sections: readonly RecordSection[]): T {
  const fields = sections.map(({ field, read, empty }) => {
    const value = (stored as Record<string, unknown>)[field]
    return [field, (value ?? undefined) === undefined ? (empty?.() ?? value) : read ? read(value) : value]
  })
  return withFields(stored, Object.fromEntries(fields))
}

export const referencesOf = (sections: readonly RecordSection[]): References =>
  Object.fromEntries(sections.flatMap(({ field, refersTo }) => (refersTo ? [[field, refersTo]] : [])))
