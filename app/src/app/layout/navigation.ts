import { BriefcaseBusiness, type LucideIcon, Package, Toolbox, Users } from 'lucide-react'
import { matchPath } from 'react-router'
import type { NavigationPlace } from '@/shared/contexts/registries'
import { featureRoutes } from '../collected'
import { routeTable } from '../routes/routeTable'

export interface NavigationEntry extends NavigationPlace {
  to: string
  /** Name of the page in the route table, whose title it carries. */
  page: string
  title: string
}

export interface NavigationGroup {
  id: NavigationPlace['group']
  title: string
  icon: LucideIcon
  entries: readonly NavigationEntry[]
}

/** Whether a feature provides the page behind this address; the dashboard is always offered. */
export const isPageBuilt = (path: string): boolean =>
  path === '/' || featureRoutes.some((route) => matchPath(route.path, path))

const pageOf = (titleKey: string) => titleKey.replace(/.*\./, '')

const entries: readonly NavigationEntry[] = routeTable.flatMap(({ path, titleKey, title }) => {
  const place = featureRoutes.find((route) => route.path === path)?.place
  const to = path.replace(/\/[:*].*/, '') || '/'
  return place ? { ...place, to, page: pageOf(titleKey), title } : []
})

/** Pages that one reaches from another one, such as each camera tool from their hub. The search finds them directly. */
export const innerPages = routeTable.flatMap(({ path, titleKey, title }) => {
  const { under } = featureRoutes.find((route) => route.path === path) ?? {}
  const entry = entries.find(({ to }) => to === under && to !== '/')
  const to = path.replace(/\/(:\w+\?|\*)$/, '')
  // A page of one record has no address without it.
  return entry && !to.includes(':') ? { to, page: pageOf(titleKey), title, icon: entry.icon } : []
})

const entriesOf = (id: NavigationPlace['group']) => entries.filter(({ group }) => group === id)

export const mainEntries = entriesOf('main')
export const footEntries = entriesOf('foot')
export const allEntries = entries

const groups: readonly Omit<NavigationGroup, 'entries'>[] = [
  { id: 'gear', title: 'Gear', icon: Package },
  { id: 'crew', title: 'Crew', icon: Users },
  { id: 'business', title: 'Business', icon: BriefcaseBusiness },
  { id: 'tools', title: 'Tools', icon: Toolbox },
]

/** Groups of the navigation, which can be folded. Each appears with its first page. */
export const navigationGroups: readonly NavigationGroup[] = groups
  .map((group) => ({ ...group, entries: entriesOf(group.id) }))
  .filter((group) => group.entries.length > 0)

const accountingGroupIds = ['sales', 'costs', 'money', 'books', 'paper'] as const

/** The second list, beside the pages of accounting. */
export const accountingGroups = accountingGroupIds
  .map((id) => ({ id, entries: entriesOf(id) }))
  .filter((group) => group.entries.length > 0)

const accountingPaths = [
  '/settings/accounting/:page?',
  ...featureRoutes.flatMap(({ path, place }) =>
    accountingGroupIds.some((id) => id === place?.group) ? path : [],
  ),
]

/** Whether the list of accounting stands beside a page. Editors take its place. */
export const hasAccountingList = (pathname: string): boolean =>
  accountingPaths.some((path) => matchPath(path, pathname))

export const isEntryActive = ({ to }: NavigationEntry, pathname: string): boolean =>
  matchPath({ path: to, end: to === '/' }, pathname) !== null ||
  featureRoutes.some(({ path, under }) => under === to && matchPath(path, pathname))
