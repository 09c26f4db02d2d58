import type {
  CallSheet,
  CallSheetSnapshot,
  SheetCastMember,
} from '@/data/records/project-sections/callSheets'
import { isSameName, nameKey } from '@/shared/utils/shape'

type Planned = NonNullable<CallSheetSnapshot['cast']>
type PlannedWithNotes = Planned[number] & Pick<SheetCastMember, 'notes'>

export type Role = Pick<SheetCastMember, 'id' | 'name'>

/** Whether a row of a sheet is for this role, also where somebody wrote it by hand before the shot list had it. */
export const isRowOf =
  ({ id, name }: Role) =>
  (row: SheetCastMember): boolean =>
    row.id === id || (!!name && isSameName(row.name, name))

/** What somebody wrote of a role. An emptied field says nothing. */
const written = (row: SheetCastMember | undefined): Partial<SheetCastMember> =>
  Object.fromEntries(Object.entries(row ?? {}).filter(([, value]) => value))

/** The planned cast with what was noted of them for the day. A note of the sheet's own counts before that. */
export const withDayNotes = (
  planned: Planned = [],
  required: readonly { id: string; note?: string | undefined }[],
): PlannedWithNotes[] =>
  planned.map((member) => {
    const note = required.find(({ id }) => id === member.id)?.note
    return note ? { ...member, notes: note } : member
  })

/**
 * Who is needed by the shot list, with what the sheet says of them, then whom somebody wrote on the sheet. A role that was
 * written there although it is planned stands there once.
 */
export function castOfSheet(
  { cast = [] }: Pick<CallSheet, 'cast'>,
  planned: readonly PlannedWithNotes[] = [],
): SheetCastMember[] {
  const ids = new Set(planned.map(({ id }) => id))
  const others = new Map(cast.flatMap((row) => (ids.has(row.id) ? [] : [[row.id, row] as const])))
  const members = planned.map((member) => {
    const twin = [...others.values()].find(({ name }) => nameKey(name) === nameKey(member.name))
    if (twin) others.delete(twin.id)
    const own = cast.find(({ id }) => id === member.id)
    return { ...member, ...written({ ...twin, id: member.id, name: '' }), ...written(own) }
  })
  return [...members, ...others.values()]
}

/**
 * Whether a row is what the sheet said of a role that is no longer planned that day. It waits for the role to come back, and
 * calls nobody.
 */
export const isLeftBehind = ({ id, name, actor }: SheetCastMember, characters: readonly { id: string }[]) =>
  !name && !actor && characters.some((character) => character.id === id)

/** What a sheet keeps of these rows. Names and actors stay with the shot list, so that a new actor reaches the sheet. */
export const castToKeep = (rows: readonly SheetCastMember[], planned: Planned = []): SheetCastMember[] =>
  rows.flatMap((row) => {
    const member = planned.find(({ id }) => id === row.id)
    if (!member) return row
    const known: Partial<SheetCastMember> = member
    const said = Object.entries(row).filter(
      ([field, value]) => value && value !== known[field as keyof SheetCastMember],
    )
    return said.length ? { ...Object.fromEntries(said), id: row.id } : []
  })
