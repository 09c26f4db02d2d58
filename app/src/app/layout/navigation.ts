import {
  Aperture,
  ArrowLeftRight,
  Calendar,
  Car,
  ChartNoAxesColumn,
  CircleQuestionMark,
  Clock,
  Copy,
  FileText,
  HardDrive,
  LayoutGrid,
  Library,
  type LucideIcon,
  Package,
  Receipt,
  Settings,
  ShoppingBag,
  Users,
  Warehouse,
  Zap,
} from 'lucide-react'
import { matchPath } from 'react-router'
import { featureRoutes } from '../collected'

export interface NavigationEntry {
  to: string
  /** Name of the page in the route table, whose title it carries. */
  page: string
  title: string
  icon: LucideIcon
  /** Addresses that belong to this entry besides its own. */
  also?: readonly string[]
}

export interface NavigationGroup {
  id: string
  title?: string
  entries: readonly NavigationEntry[]
}

const entry = (
  to: string,
  page: string,
  title: string,
  icon: LucideIcon,
  also: readonly string[] = [],
): NavigationEntry => ({ to, page, title, icon, also })

const groups: readonly NavigationGroup[] = [
  {
    id: 'main',
    entries: [
      entry('/', 'dashboard', 'Dashboard', LayoutGrid, [
        '/p/:slug',
        '/project/:projectId',
        '/archived',
        '/trash',
        '/invites',
      ]),
      entry('/calendar', 'calendar', 'Calendar', Calendar),
      entry('/templates', 'templates', 'Templates', Copy),
    ],
  },
  {
    id: 'gear',
    title: 'Gear',
    entries: [
      entry('/device-library', 'deviceLibrary', 'Device Library', Library),
      entry('/owned-gear', 'ownedGear', 'Owned Gear', Package, ['/insurance', '/damage-reports/:id']),
      entry('/rental-houses', 'rentalHouses', 'Rental Houses', Warehouse),
      entry('/subrentals', 'subrentals', 'Sub-Rentals', ArrowLeftRight),
    ],
  },
  {
    id: 'crew',
    title: 'Crew',
    entries: [
      entry('/contacts', 'contacts', 'Contacts', Users),
      entry('/time-tracking', 'timeTracking', 'Time Tracking', Clock),
    ],
  },
  {
    id: 'business',
    title: 'Business',
    entries: [
      entry('/production-dashboard', 'productionDashboard', 'Production Dashboard', ChartNoAxesColumn),
      entry('/accounting', 'accounting', 'Accounting', Receipt),
    ],
  },
  {
    id: 'tools',
    title: 'Tools',
    entries: [
      entry('/tools/camera-simulators', 'cameraTools', 'Camera Tools', Aperture, [
        '/tools/lens-coverage',
        '/tools/dof-simulator',
        '/tools/diopter-calculator',
        '/tools/shimming-guide',
        '/tools/frame-line-composer',
        '/tools/cinema-apps',
        '/tools/film-length-calculator',
      ]),
      entry('/tools/power-calculator', 'powerCalculator', 'Power Calculator', Zap),
      entry('/pdf-tools', 'pdfTools', 'PDF Tools', FileText),
      entry('/data-management', 'dataManagement', 'Data Management', HardDrive),
      entry('/driving-mode', 'drivingMode', 'Driving Mode', Car),
    ],
  },
]

const foot: readonly NavigationEntry[] = [
  entry('/store', 'accessories', 'Accessories', ShoppingBag),
  entry('/help', 'help', 'Help', CircleQuestionMark, ['/documentation/*']),
  entry('/settings', 'settings', 'Settings', Settings),
]

/** Whether a feature provides the page behind this address; the dashboard is always offered. */
export const isPageBuilt = (path: string): boolean =>
  path === '/' || featureRoutes.some((route) => matchPath(route.path, path))

const built = (entries: readonly NavigationEntry[]) => entries.filter(({ to }) => isPageBuilt(to))

export const navigationGroups: readonly NavigationGroup[] = groups
  .map((group) => ({ ...group, entries: built(group.entries) }))
  .filter(({ entries }) => entries.length > 0)

export const footEntries: readonly NavigationEntry[] = built(foot)

export const isEntryActive = ({ to, also = [] }: NavigationEntry, pathname: string): boolean =>
  matchPath({ path: to, end: to === '/' }, pathname) !== null ||
  also.some((path) => matchPath(path, pathname) !== null)
