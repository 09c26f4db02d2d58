import { projectSections } from '@/data/records/project-sections'
import { isEqual } from '@/shared/utils/difference'
import { isRecord } from '@/shared/utils/plain'
import { type Row, rowsById } from '@/shared/utils/rows'
import type { Project } from '@/types'
import { type ActivityEntry, type ChangedField, firstOf } from './activityEntry'

/** What members read about besides the gear list. Money stays with those who may see it. */
const own: readonly (keyof Project)[] = [
  'name',
  'client',
  'location',
  'notes',
  'status',
  'shootSchedule',
  'settings',
  'projectRequirements',
  'crew',
  'temporaryCrew',
]
const sections = new Map<string, true | readonly string[]>([
  ...own.map((field) => [field, true] as const),
  ...projectSections.flatMap(({ field, toldToMembers }) =>
    toldToMembers ? [[field, toldToMembers] as const] : [],
  ),
])

/** Pictures, places on a canvas, and what follows from other fields. */
const untold = new Set(
  ['id', 'coordinates', 'timezone', 'sketch', 'photos', 'sceneIds', 'contactId', 'uid', 'linked_user_id']
    .concat(['letterIndex', 'diagramAvailable', 'diagramPositions', 'userButtons', 'insuranceSettings'])
    // `transportation` holds the same list as `vehicles` beside it.
    .concat(['transportation', 'ownLabour']),
)

function nameOfRow(row: Row): string {
  const { name, file_name, label, camera, route, type, start } = row as unknown as Record<string, unknown>
  const texts = [name, file_name, label, camera, route, type, start]
  return texts.find((text): text is string => typeof text === 'string' && text !== '') ?? ''
}

const isNothing = (value: unknown) =>
  [undefined, null, '', false].includes(value as null) || (Array.isArray(value) && !value.length)

interface Subject {
  section: string
  told: true | readonly string[]
  /** Fields and row ids, from the project to what somebody edited. */
  path: readonly string[]
  label: string
  fields: ChangedField[]
}

/** Who was added to the crew, which dates moved: everything that somebody edited outside the gear list. */
export function diffFieldActivity(before: Project, after: Project): ActivityEntry[] {
  const entries: ActivityEntry[] = []
  const add = (action: string, { section, path, label }: Subject, fields?: ChangedField[]) =>
    entries.push({
      action,
      targetType: section,
      targetId: path.join('.'),
      targetLabel: label,
      ...(fields && { details: firstOf(fields), changed: fields }),
    })

  function compare(was: unknown, now: unknown, subject: Subject, fields: readonly string[]): void {
    if (was === now || isEqual(was, now) || (isNothing(was) && isNothing(now))) return
    const old = rowsById(was ?? [])
    const current = rowsById(now ?? [])
    if (old && current && (old.size || current.size)) compareRows(old, current, subject, fields)
    else if (isRecord(was ?? now) && isRecord(now ?? was)) {
      const [from, to] = [was ?? {}, now ?? {}] as Record<string, unknown>[]
      for (const key of new Set([...Object.keys(from ?? {}), ...Object.keys(to ?? {})])) {
        if (subject.told === true ? !untold.has(key) && !key.startsWith('_') : subject.told.includes(key))
          compare(from?.[key], to?.[key], subject, [...fields, key])
      }
    } else subject.fields.push({ name: fields.join('.'), from: was, to: now })
  }

  function compareRows(
    old: ReadonlyMap<string, Row>,
    current: ReadonlyMap<string, Row>,
    { section, told, path }: Subject,
    fields: readonly string[],
  ) {
    for (const id of new Set([...old.keys(), ...current.keys()])) {
      const was = old.get(id)
      const now = current.get(id)
      const row: Subject = {
        section: fields.at(-1) ?? section,
        told,
        path: [...path, ...fields, id],
        label: nameOfRow((now ?? was) as Row),
        fields: [],
      }
      if (!was) add('row_add', row)
      else if (!now) add('row_delete', row)
      else {
        compare(was, now, row, [])
        if (row.fields.length) add('field_edit', row, row.fields)
      }
    }
  }

  for (const [section, told] of sections) {
    const [was, now] = [before, after].map((project) => project[section as keyof Project])
    const isPlain = !isRecord(now ?? was)
    const subject: Subject = { section, told, path: isPlain ? [] : [section], label: '', fields: [] }
    compare(was, now, subject, isPlain ? [section] : [])
    if (subject.fields.length) add('field_edit', subject, subject.fields)
  }
  return entries
}
