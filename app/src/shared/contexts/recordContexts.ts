import { useMemo } from 'react'
import * as projectsApi from '@/core/projects'
import { addRecord, updateRecord, updateRecords, useRecords } from '@/core/records'
import { type Contact, contacts } from '@/data/records/contacts'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { templates } from '@/data/records/templates'
import { type OwnedGearTimelineEvent, timelineEvents } from '@/data/records/timelineEvents'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { reportWarn } from '@/shared/services/logger'
import { useDeviceContext } from './appContexts'

/** Unused so far: all projects, with what `core/projects` does. */
export function useProjectsContext() {
  const all = useRecords(projects)
  return useMemo(() => ({ projects: all, projectsApi }), [all])
}

const contactActions = {
  addContact: (contact: Contact): void => void addRecord(contacts, contact),
  updateContact: (id: string, update: (contact: Contact) => Contact): void =>
    void updateRecord(contacts, id, update),
}

/** Unused so far: all contacts, also merged ones, which `useContacts` leaves out. */
export function useContactsContext() {
  const all = useRecords(contacts)
  return useMemo(() => ({ contacts: all, ...contactActions }), [all])
}

type Events = readonly OwnedGearTimelineEvent[]
const setTimelineEvents = (update: Events | ((events: Events) => Events)) =>
  updateRecords(timelineEvents, typeof update === 'function' ? update : () => update)
const noProviders: readonly never[] = []

/** Unused so far: rental houses, own gear with its history, and templates. */
export function useCommerceContext() {
  const lists = {
    rentalHouses: useRecords(userRentalHouses),
    ownedGear: useRecords(ownedGear),
    templates: useRecords(templates),
    timelineEvents: useRecords(timelineEvents),
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the lists, one by one
  return useMemo(() => ({ providers: noProviders, setTimelineEvents, ...lists }), Object.values(lists))
}

/** Unused so far: all timesheets. */
export function useTimeTrackingContext() {
  const all = useRecords(timesheetProjects)
  return useMemo(() => ({ timesheetProjects: all, actions: {} }), [all])
}

let hasWarned = false

/**
 * Unused so far: data and setters of several domains at once.
 * @deprecated Read the domain's own context: this one renders again with every change of any of them.
 */
export function useDataContext() {
  const { deviceLibrary, setDeviceLibrary, deviceCatalog } = useDeviceContext()
  const domains = { ...useProjectsContext(), ...useContactsContext(), ...useCommerceContext() }
  if (!hasWarned) {
    hasWarned = true
    reportWarn({
      message: 'useDataContext is deprecated: read the context of the domain instead',
      source: 'recordContexts.useDataContext',
    })
  }
  return { deviceLibrary, setDeviceLibrary, deviceCatalog, ...domains }
}
