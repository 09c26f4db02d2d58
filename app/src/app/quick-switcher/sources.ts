/*
 * Turns what a search has found into the sections that the quick switcher lists. Each source
 * registers once, on import, with a bus shared by the whole module, and says when it is visible
 * and how its records become results. The sources search no records themselves: those arrive
 * finished in the context, and only commands are still scored here. `querySources` asks the bus,
 * then may move the devices ahead of the gear lists and rename the section of the open page.
 */
import { Clock, Folder, Library, ListChecks, Package, Search, Users, Warehouse } from 'lucide-react'
import type { SearchHit } from '@/core/search'
import { camerasOf, categoryDisplayName, summaryOf } from '@/data/projects'
import { getLocale, type Translate } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { createSearchBus, type SearchSection } from '../hooks/quickSwitcherFilters'
import type { FoundRecords } from './findRecords'
import { isNameOfDevice, scoreCommandMatch } from './matching'
import type { Command, Result } from './result'

/**
 * Everything that the sources read. They run synchronously, so the records must have been found
 * before the context is built.
 */
export interface SearchContext {
  t: Translate
  /** The normalised query; empty before somebody types. */
  query: string
  /**
   * May hold mere guesses; the sources show them just like real matches.
   */
  found: FoundRecords
  /** Records of further kinds. */
  others: readonly SearchHit[]
  /** How much the search page finds, and its address. */
  total: number
  allResults: string
  /** The query names a kind, as "#owned B6" does, which only the search page understands. */
  isNarrowed: boolean
  /** What fits the page that is open, and its name. */
  actions: readonly Command[]
  /**
   * Without it the section keeps its general label, "On this page".
   */
  placeName?: string | undefined
  pages: readonly Command[]
  /**
   * Scored against the query and therefore shown only while somebody types, whereas `pages` are
   * listed whole at the start.
   */
  commands: readonly Command[]
}

export type Section = SearchSection<Result>

const bus = createSearchBus<SearchContext, Result>()
/**
 * Exact opposite of `isStart`, so the lists of the start and the results of a query never appear
 * together.
 */
const isTyping = ({ query }: SearchContext) => query !== ''
const isStart = ({ query }: SearchContext) => query === ''
/**
 * Leaves out empty parts, so no stray commas appear, and gives undefined instead of an empty text
 * if nothing remains: a client, a date and false become "Hallig Film, 12.1.2026".
 */
const joined = (...texts: (string | false | undefined)[]) => texts.filter(Boolean).join(', ') || undefined

const mostCommands = 6

bus.register({
  id: 'actions',
  sectionType: 'command',
  sectionLabel: (t) => t('quickSwitcher.here', 'On this page'),
  visibleWhen: isStart,
  run: ({ actions }) => actions,
})
bus.register({
  id: 'pages',
  sectionType: 'command',
  sectionLabel: (t) => t('quickSwitcher.goTo', 'Go to'),
  visibleWhen: isStart,
  run: ({ pages }) => pages,
})
bus.register({
  id: 'projects',
  sectionType: 'project',
  sectionLabel: (t) => t('quickSwitcher.projects', 'Projects'),
  visibleWhen: isTyping,
  // Client and days tell yearly projects of one name apart. An empty name gets the label for
  // untitled projects, as a result without a label could not be recognised.
  run: ({ t, found }) =>
    found.projects.map((project) => ({
      id: project.id,
      label: project.name || t('project.untitled', 'Untitled project'),
      detail: joined(
        project.client,
        summaryOf(project).dateText,
        project.archived && t('archived.title', 'Archived'),
      ),
      icon: Folder,
      to: `/project/${encodeURIComponent(project.id)}`,
    })),
})
bus.register({
  id: 'commands',
  sectionType: 'command',
  sectionLabel: (t) => t('quickSwitcher.commands', 'Pages and commands'),
  visibleWhen: isTyping,
  // Cut only after sorting, so the six best remain. Commands of equal score keep the order in
  // which they were given, because the sort is stable.
  run: ({ commands, query }) =>
    commands
      .map((command) => ({ command, score: scoreCommandMatch(command, query) }))
      .filter(({ score }) => score > 0)
      .sort((a, b) => b.score - a.score)
      .slice(0, mostCommands)
      .map(({ command }) => command),
})
// Registered before the devices, which is the usual order of the two; `withNamedDevice` reverses
// it for a device named in full.
bus.register({
  id: 'items',
  sectionType: 'item',
  sectionLabel: (t) => t('quickSwitcher.items', 'Gear in projects'),
  visibleWhen: isTyping,
  // The id includes the project because two projects may have rows with the same item id.
  run: ({ t, found }) =>
    found.items.map(({ project, category, item }) => ({
      id: `${project.id}/${item.id}`,
      label: item.name,
      detail: joined(
        project.name || t('project.untitled', 'Untitled project'),
        categoryDisplayName(t, category.name),
        t('quickSwitcher.onList', '{count} on the list', { count: item.quantity }),
      ),
      icon: ListChecks,
      cameras: camerasOf(item).map(({ index }) => index),
      to: `/project/${encodeURIComponent(project.id)}?tab=gear-list&focus=item:${encodeURIComponent(item.id)}`,
    })),
})
bus.register({
  id: 'ownedGear',
  sectionType: 'ownedGear',
  sectionLabel: (t) => t('navigation.pages.ownedGear', 'Owned Gear'),
  visibleWhen: isTyping,
  // The default only replaces a label that is undefined; the serial number then still tells the
  // pieces apart.
  run: ({ found }) =>
    found.ownedGear.map(({ id, label = '', serial_number }) => ({
      id,
      label,
      detail: serial_number,
      icon: Package,
      to: `/owned-gear?item=${encodeURIComponent(id)}`,
    })),
})
bus.register({
  id: 'contacts',
  sectionType: 'contact',
  sectionLabel: (t) => t('navigation.pages.contacts', 'Contacts'),
  visibleWhen: isTyping,
  run: ({ found }) =>
    found.contacts.map(({ id, name, role, company }) => ({
      id,
      label: name,
      detail: joined(role, company),
      icon: Users,
      to: `/contacts?focus=contact:${encodeURIComponent(id)}`,
    })),
})
bus.register({
  id: 'rentalHouses',
  sectionType: 'rentalHouse',
  sectionLabel: (t) => t('navigation.pages.rentalHouses', 'Rental Houses'),
  visibleWhen: isTyping,
  run: ({ found }) =>
    found.rentalHouses.map(({ id, name, city }) => ({
      id,
      label: name,
      detail: city,
      icon: Warehouse,
      to: `/rental-houses?focus=house:${encodeURIComponent(id)}`,
    })),
})
bus.register({
  id: 'devices',
  sectionType: 'device',
  sectionLabel: (t) => t('navigation.pages.deviceLibrary', 'Device Library'),
  visibleWhen: isTyping,
  // The maker is left out where the name already begins with it: "ARRI ALEXA Mini LF" shows only
  // its category. The comparison respects case.
  run: ({ found }) =>
    found.devices.map(({ id, name, brand, _categoryName }) => ({
      id,
      label: name,
      detail: joined(brand && !name.startsWith(brand) && brand, _categoryName),
      icon: Library,
      to: `/device-library/${encodeURIComponent(id)}`,
    })),
})

bus.register({
  id: 'timesheets',
  sectionType: 'timesheet',
  sectionLabel: (t) => t('navigation.pages.timeTracking', 'Time Tracking'),
  visibleWhen: isTyping,
  run: ({ found }) =>
    found.timesheets.map(({ id, name = '', productionCompany, role }) => ({
      id,
      label: name,
      detail: joined(productionCompany, role),
      icon: Clock,
      to: `/time-tracking?sheet=${encodeURIComponent(id)}`,
    })),
})
bus.register({
  id: 'others',
  sectionType: 'other',
  sectionLabel: (t) => t('quickSwitcher.others', 'Also found'),
  visibleWhen: isTyping,
  // Hits of several kinds share this section, so each brings its own icon, and the title of its
  // kind stands in the detail.
  run: ({ t, others }) =>
    others.map(({ id, kind, result }) => ({
      id,
      label: result.name,
      detail: joined(kind.title(t), result.place),
      icon: kind.icon,
      to: result.to,
    })),
})
bus.register({
  id: 'allResults',
  sectionType: 'search',
  sectionLabel: (t) => t('navigation.pages.search', 'Search'),
  visibleWhen: isTyping,
  // A narrowed query keeps this row even with a total of 0, since only the search page can answer
  // it; the number is then left out.
  run: ({ t, total, isNarrowed, allResults }) =>
    total || isNarrowed
      ? [
          {
            id: 'all',
            label: t('quickSwitcher.allResults', 'All results'),
            detail: total ? numberFormat(getLocale()).format(total) : undefined,
            icon: Search,
            to: allResults,
          },
        ]
      : [],
})

/** A device that was named in full comes before the rows of gear lists that have it too. */
function withNamedDevice(sections: readonly Section[], { found, query }: SearchContext): readonly Section[] {
  // Either section may be missing, and then the order stays as it is.
  const devices = sections.find(({ id }) => id === 'devices')
  const rowsAt = sections.findIndex(({ id }) => id === 'items')
  // Only the first device is compared, so `found.devices` must come with the best match in front.
  const [first] = found.devices
  if (!devices || rowsAt < 0 || !first || !isNameOfDevice(first, query)) return sections
  // `rowsAt` was counted before the devices are taken out, which is right as long as they stand
  // after the rows: projects, items, devices becomes projects, devices, items. Both steps make new
  // arrays, so the given one is unchanged.
  return sections.filter((section) => section !== devices).toSpliced(rowsAt, 0, devices)
}

/**
 * The section is copied to rename it, so the one from the bus keeps its label.
 */
export const querySources = (context: SearchContext): Section[] =>
  withNamedDevice(bus.query(context), context).map((section) =>
    section.id === 'actions' && context.placeName ? { ...section, label: context.placeName } : section,
  )
