/*
 * Takes a person out of a project, and hands back the same object when no field changed. It first
 * collects the ids of their crew rows, then removes what refers to them by these ids, by contact
 * or by name, and last cleans the fields outside the gear of their name. The helpers return their
 * input where nothing had to go, because the levels above compare by reference to see whether
 * something changed.
 */
import type { CallSheet, CallSheetSnapshot } from '@/data/records/project-sections/callSheets'
import { crewProviderId } from '@/shared/utils/crewProviderId'
import { isRecord } from '@/shared/utils/plain'
import { mapList } from '@/shared/utils/shape'
import type { Category, Project } from '@/types'
import { type Person, withoutSaid } from './person'

/** Gear and its earlier lists name devices and houses: what is called like a person there is none. */
const gearFields: readonly string[] = ['name', 'categories', 'temporaryGear', 'versionHistory', 'baseline']

/** A row that names somebody: by a contact or, where it has none, in words. */
interface Named {
  contactId?: string | null
  name?: string
  email?: string
}

/**
 * A contact id decides alone: a row with somebody else's contact is not theirs, even under the
 * same name. Name and email count only where the id is missing or empty.
 */
export const isRowOf = ({ contactId, name, email }: Named, person: Person): boolean =>
  contactId ? person.isContact(contactId) : person.isSaidBy(name) || person.isSaidBy(email)

const crewIdsOf = ({ crew = [], temporaryCrew = [] }: Project, person: Person): ReadonlySet<string> =>
  new Set([...crew, ...temporaryCrew].filter((member) => isRowOf(member, person)).map(({ id }) => id))

/**
 * Returns the same array when no row goes; a plain filter would make a new one each time and so
 * make everything above it look changed.
 */
const without = <Row>(rows: Row[], isOut: (row: Row) => boolean): Row[] =>
  rows.some(isOut) ? rows.filter((row) => !isOut(row)) : rows

const withoutKeys = <Value extends object>(value: Value, isOut: (key: string) => boolean): Value =>
  Object.keys(value).some(isOut)
    ? (Object.fromEntries(Object.entries(value).filter(([key]) => !isOut(key))) as Value)
    : value

type IsOut = (row: Named & { id: string }) => boolean

function dayWithout(snapshot: CallSheetSnapshot, isOut: IsOut): CallSheetSnapshot {
  const crew = without(snapshot.crew, isOut)
  return crew === snapshot.crew ? snapshot : { ...snapshot, crew }
}

function sheetWithout(sheet: CallSheet, ids: ReadonlySet<string>, isOut: IsOut): CallSheet {
  const { snapshot, daySnapshots = {}, overrides, keyContactIds } = sheet
  const days = Object.entries(daySnapshots).map(([date, day]) => [date, dayWithout(day, isOut)] as const)
  // Absent fields stay absent. The days are rebuilt only if one of them is a new object, since
  // Object.fromEntries makes another object even from unchanged days.
  const left: CallSheet = {
    ...sheet,
    ...(snapshot && { snapshot: dayWithout(snapshot, isOut) }),
    ...(days.some(([date, day]) => day !== daySnapshots[date]) && { daySnapshots: Object.fromEntries(days) }),
    ...(Object.keys(overrides?.crew ?? {}).some((id) => ids.has(id)) && {
      overrides: { ...overrides, crew: withoutKeys(overrides?.crew ?? {}, (id) => ids.has(id)) },
    }),
    ...(keyContactIds && { keyContactIds: without(keyContactIds, (id) => ids.has(id)) }),
  }
  // The spread has made a new object in any case, so only its fields can tell whether something
  // was removed.
  return Object.entries(left).every(([field, value]) => value === sheet[field as keyof CallSheet])
    ? sheet
    : left
}

/** Gear that the person brings stays on the list, and nobody brings it. */
const gearWithout = (categories: Category[], isOut: (crewMemberId: string) => boolean): Category[] =>
  mapList(categories, (category) => {
    const items = mapList(category.items, (item) => {
      const providerAssignments = without(item.providerAssignments ?? [], ({ crewMemberId }) =>
        Boolean(crewMemberId && isOut(crewMemberId)),
      )
      // Compares lengths, because an item without assignments gets a fresh empty array that equals
      // no other by reference. With three assignments, one of them theirs, 2 differs from 3 and
      // the item is copied; with none, 0 equals 0 and it stays.
      return providerAssignments.length === (item.providerAssignments ?? []).length
        ? item
        : { ...item, providerAssignments }
    })
    return items === category.items ? category : { ...category, items }
  })

/** The project without a person: crew, call sheets, gear that they bring, and each field that holds their name alone. */
export function eraseFromProject(project: Project, person: Person): Project {
  // Taken from the project before rows are removed: the schedule and the crew overrides know a
  // member by this id alone.
  const ids = crewIdsOf(project, person)
  // A call sheet snapshot can hold a row whose id is not in the crew now, so its own contact, name
  // and email count too.
  const isOut: IsOut = (row) => ids.has(row.id) || isRowOf(row, person)
  // An assignment may point to a crew row or directly to a contact.
  const isProvider = (id: string) => ids.has(id) || person.isContact(id)
  const { crew, temporaryCrew, callSheets, embeddedContacts, crewSchedule } = project
  const { providerPickupAppointments: pickups } = project
  const left: Project = {
    ...project,
    categories: gearWithout(project.categories, isProvider),
    temporaryGear: gearWithout(project.temporaryGear, isProvider),
    ...(crew && { crew: without(crew, isOut) }),
    ...(temporaryCrew && { temporaryCrew: without(temporaryCrew, isOut) }),
    ...(callSheets && { callSheets: mapList(callSheets, (sheet) => sheetWithout(sheet, ids, isOut)) }),
    ...(embeddedContacts && {
      embeddedContacts: without(embeddedContacts, ({ id }) => person.isContact(id)),
    }),
    ...(isRecord(crewSchedule) && { crewSchedule: withoutKeys(crewSchedule, (id) => ids.has(id)) }),
    ...(isRecord(pickups) && {
      providerPickupAppointments: withoutKeys(pickups, (key) =>
        [...ids].some((id) => key === crewProviderId(id)),
      ),
    }),
    ...(person.isContact(project.productionContactId) && { productionContactId: '', client: '' }),
  }
  const cleaned = Object.entries(left).map(([field, value]) => [
    field,
    gearFields.includes(field) ? value : withoutSaid(value, person),
  ])
  const isSame = cleaned.every(([field, value]) => value === project[field as keyof Project])
  return isSame ? project : (Object.fromEntries(cleaned) as Project)
}
