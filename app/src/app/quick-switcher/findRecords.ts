import { personalRanker, type SearchHit } from '@/core/search'
import { categoryLabel, createDeviceSearch } from '@/data/devices'
import type { Contact } from '@/data/records/contacts'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { translate } from '@/i18n'
import { bestOf } from '@/shared/utils/bestOf'
import { inSlices } from '@/shared/utils/inSlices'
import { hasAllTerms, searchField } from '@/shared/utils/searchUtils'
import type { Project } from '@/types'
import {
  byItemMatch,
  filterContacts,
  filterDeviceLibrary,
  filterOwnedGear,
  filterProjectItems,
  filterProjects,
  filterRentalHouses,
  filterTimesheetProjects,
  type ItemMatch,
  type NamedDevice,
} from '../hooks/quickSwitcherFilters'

/** What is searched. Kinds whose page does not exist are empty. */
export interface Records {
  projects: readonly Project[]
  devices: readonly NamedDevice[]
  ownedGear: readonly OwnedGearItem[]
  contacts: readonly Contact[]
  rentalHouses: readonly UserRentalHouse[]
  timesheets: readonly TimesheetProject[]
}

export interface FoundRecords {
  projects: readonly Project[]
  items: readonly ItemMatch[]
  devices: readonly NamedDevice[]
  ownedGear: readonly OwnedGearItem[]
  contacts: readonly Contact[]
  rentalHouses: readonly UserRentalHouse[]
  timesheets: readonly TimesheetProject[]
  /** Nothing of it has the words of the query: it merely looks or sounds like them. */
  isGuess?: boolean
}

export const nothing: FoundRecords = {
  projects: [],
  items: [],
  devices: [],
  ownedGear: [],
  contacts: [],
  rentalHouses: [],
  timesheets: [],
}

type Text = string | null | undefined
const hasAll = (texts: readonly Text[], tokens: readonly string[]) =>
  hasAllTerms(
    texts.flatMap((text) => (text ? searchField(text) : [])),
    tokens,
  )

const mostItems = 12
const mostDevices = 10
/** Of 100 devices: sorting thousands that share a letter would block the page. */
const mostOfSlice = 25

/** Whether an item has the words in its own name or category; a project that was named stands in the list itself. */
const isMeantItem = ({ project, category, item }: ItemMatch, tokens: readonly string[]) =>
  hasAll([item.name, category.name, project.name], tokens) && !hasAll([project.name], tokens)

const isMeantDevice = ({ name, brand, _categoryName, aliases }: NamedDevice, tokens: readonly string[]) =>
  hasAll([name, brand, _categoryName, ...(aliases ?? [])], tokens)

/** More are not put in order: after a letter or two nobody looks for a device yet. */
const mostArranged = 300

/** In the order of the library's own search, which knows that batteries are meant before their plates. */
function arrangeDevices(devices: readonly NamedDevice[], tokens: readonly string[]): readonly NamedDevice[] {
  const best = filterDeviceLibrary(devices, tokens, mostArranged)
  const search = createDeviceSearch(best, (category) => categoryLabel(translate, category))
  const arranged = search.find(tokens.join(' '))
  return (arranged.length ? arranged : best).slice(0, mostDevices)
}

function findFew(records: Records, tokens: readonly string[]) {
  const boost = personalRanker.readBoost(tokens)
  const personalBoost = ({ id, name }: Project) => boost(`project/${id}`, name)
  return {
    projects: filterProjects(records.projects, tokens, undefined, { personalBoost }),
    ownedGear: filterOwnedGear(records.ownedGear, tokens),
    contacts: filterContacts(records.contacts, tokens),
    rentalHouses: filterRentalHouses(records.rentalHouses, tokens),
    timesheets: filterTimesheetProjects(records.timesheets, tokens),
  }
}

const onlyMeant = (
  { projects, ownedGear, contacts, rentalHouses, timesheets }: ReturnType<typeof findFew>,
  tokens: readonly string[],
): ReturnType<typeof findFew> => ({
  projects: projects.filter(({ name, client }) => hasAll([name, client], tokens)),
  ownedGear: ownedGear.filter(({ label, serial_number }) => hasAll([label, serial_number], tokens)),
  contacts: contacts.filter(({ name, role, email }) => hasAll([name, role, email], tokens)),
  rentalHouses: rentalHouses.filter(({ name, city, contact_person }) =>
    hasAll([name, city, contact_person], tokens),
  ),
  timesheets: timesheets.filter(({ name, productionCompany, department }) =>
    hasAll([name, productionCompany, department], tokens),
  ),
})

/** A project whose categories include temporary gear, so that its rows are found like all others. */
const withAllGear = (project: Project): Project => ({
  ...project,
  categories: [...(project.categories ?? []), ...(project.temporaryGear ?? [])],
})

/** Beside `hits` that have the words, in whatever field, nobody wants to see what merely looks like them. */
export function withoutGuesses(found: FoundRecords, hits: readonly SearchHit[]): FoundRecords {
  if (!found.isGuess) return found
  const ids = new Set(hits.map(({ id }) => id))
  const only = <Row extends { id: string }>(kind: string, rows: readonly Row[]) =>
    rows.filter(({ id }) => ids.has(`${kind}/${id}`))
  return {
    projects: only('project', found.projects),
    items: found.items.filter(({ project, item }) => ids.has(`item/${project.id}/${item.id}`)),
    devices: only('library', found.devices),
    ownedGear: only('ownedGear', found.ownedGear),
    contacts: only('contact', found.contacts),
    rentalHouses: only('rentalHouse', found.rentalHouses),
    timesheets: only('timesheet', found.timesheets),
  }
}

/** What is found at once; gear lists and the device library take longer. */
export const findShort = (records: Records, tokens: readonly string[]): FoundRecords => ({
  ...nothing,
  ...onlyMeant(findFew(records, tokens), tokens),
})

const isEmpty = (found: object) => Object.values(found).every((list: readonly unknown[]) => !list.length)

/**
 * Finds the best of each kind. What merely looks or sounds like the query only counts where nothing has its words.
 * `onFirst` gets what is there before the long lists are through.
 */
export async function findRecords(
  records: Records,
  tokens: readonly string[],
  signal: AbortSignal,
  onFirst: (found: FoundRecords) => void = () => {},
): Promise<FoundRecords> {
  const few = findFew(records, tokens)
  const meantFew = onlyMeant(few, tokens)
  onFirst({ ...nothing, ...meantFew })

  const devices: NamedDevice[] = []
  let likeDevices: readonly NamedDevice[] = []
  await inSlices(
    records.devices,
    100,
    (slice) => {
      const found = filterDeviceLibrary(slice, tokens, Number.POSITIVE_INFINITY)
      const meant = found.filter((device) => isMeantDevice(device, tokens))
      if (meant.length) devices.push(...meant.slice(0, mostOfSlice))
      else if (!devices.length && found.length)
        likeDevices = filterDeviceLibrary([...likeDevices, ...found], tokens, mostDevices)
    },
    signal,
  )

  let items: readonly ItemMatch[] = []
  let likeItems: readonly ItemMatch[] = []
  await inSlices(
    records.projects,
    1,
    (slice) => {
      const found = filterProjectItems(slice.map(withAllGear), tokens)
      items = bestOf(items, found, mostItems, byItemMatch, (match) => isMeantItem(match, tokens))
      if (!items.length) likeItems = bestOf(likeItems, found, mostItems, byItemMatch)
    },
    signal,
  )

  const meant = { ...meantFew, devices: arrangeDevices(devices, tokens), items }
  return isEmpty(meant) ? { ...few, devices: likeDevices, items: likeItems, isGuess: true } : meant
}
