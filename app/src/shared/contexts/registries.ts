import type { LucideIcon } from 'lucide-react'
import { type ComponentType, createContext, use, useContext, useMemo } from 'react'
import type { SearchKind } from '@/core/search'
import type { AnyList } from '@/data/recordKind'
import type { PublicGearRequest } from '@/data/rental-houses'
import type { KnownState, Project } from '@/types'

/** Something of a feature that the frame shows. Its code is fetched when somebody first opens it. */
export interface Part<Props = object> {
  /** The long lists that the part reads: it appears once they are loaded. */
  needs?: readonly AnyList[]
  load: () => Promise<{ default: ComponentType<Props> }>
}

/** The parts of the second list, which stands beside all pages of accounting. */
export type AccountingGroup = 'sales' | 'costs' | 'money' | 'books' | 'paper'

/** Where the navigation lists a page. Those of one group stand in the order of the route table. */
export interface NavigationPlace {
  /** "main" and "foot" always stand there; the others fold. */
  group: 'main' | 'gear' | 'crew' | 'business' | 'tools' | 'foot' | AccountingGroup
  icon: LucideIcon
  /** Whether something of the person's is there: the group is then open, until they fold it. */
  holds?: (state: KnownState) => boolean
  /** Only companies that draw up a Bilanz need this page of accounting. */
  isOfBilanz?: boolean
  /** Draws how many things wait for a person on this page of accounting, as an `AttentionCount`. */
  loadCount?: () => Promise<{ default: ComponentType }>
}

/** A page of a feature, found in `features/<feature>/routes.ts`. */
export interface FeatureRoute extends Part {
  /** The path as it stands in the route table, such as "/device-library/:deviceId?". */
  path: string
  /** Name of the page component, for loading marks. */
  name: string
  place?: NavigationPlace
  /** The page whose place in the navigation stands for this one too, where its own address does not begin with that. */
  under?: string
  /** The page shows what features add to a project: its tabs are there before it. */
  hasTabs?: boolean
}

/** A section of the Settings page, found in `features/<feature>/settingsSections.ts`. */
export interface SettingsSection {
  id: string
  /** The group in the list of sections. Those of "accounting" are pages of their own: "/settings/accounting/<id>". */
  group: string
  order: number
  titleKey: string
  /** English title, used where the dictionary has none. */
  title: string
  icon?: LucideIcon
  /** The cards of a long section, in their order: the address "/settings#<id>" opens one. */
  parts?: readonly SettingsPart[]
  /** The cards are there only for people who are signed in. */
  partsNeedAccount?: boolean
  /** A long list with a head of its own; for pages of accounting. */
  isList?: boolean
  /** The page that the section sets something for: without it there is nothing to set. */
  page?: string
  /** The tour that shows somebody around the section. */
  tour?: string
  load: () => Promise<{ default: ComponentType }>
}

export interface SettingsPart {
  /** The id of the card, and of its element on the page. */
  id: string
  /** The card is there only for people who are signed in. */
  needsAccount?: boolean
  titleKey: string
  title: string
}

export interface ProjectTabProps {
  projectId: string
}

export type ProjectTabGroup = 'general' | 'gear' | 'people' | 'money' | 'papers'

/** A tab of the project workspace, found in `features/<feature>/projectTabs.ts`. */
export interface ProjectTab extends Part<ProjectTabProps> {
  /** Stands in the address as `?tab=<id>`. */
  id: string
  group: ProjectTabGroup
  order: number
  titleKey: string
  title: string
  icon: LucideIcon
  /**
   * What the tab is for, in a few words, where people may add it to a project. Not needed where every project
   * has it.
   */
  purposeKey?: string
  purpose?: string
  /**
   * Whether something of a project stands there: the tab is then always shown. It is asked after every edit, so it only
   * looks, and reckons nothing. Long lists are not in the state.
   */
  holds?: (project: Project, state: KnownState) => boolean
  /** Whether something stands there that outlives the project: it can be opened where that was deleted or left. */
  outlives?: (projectId: string, state: KnownState) => boolean
  /** The tab is there only for people who may see the project's budget. */
  showsMoney?: boolean
  /** The tab is there only in projects that several people plan. */
  needsSharing?: boolean
  /** The tour that shows somebody around the tab. */
  tour?: string
}

/** A section of a tab that several features fill, found in `features/<feature>/projectSections.ts`. */
export interface ProjectTabSection extends Part<ProjectTabProps> {
  id: string
  tab: 'rental' | 'budget'
  /** Where it stands for people who may not see the project's budget, if it has no money in it. */
  tabWithoutBudget?: 'rental'
  /** The section's place in the tab. */
  order: number
}

/** A section of the page about Kelvora, found in `features/<feature>/landingSections.ts`. Few read that far. */
export interface LandingSection {
  /** Name of the component, for loading marks. */
  name: string
  load: () => Promise<{ default: ComponentType }>
}

type Directive =
  'connect-src' | 'script-src' | 'style-src' | 'img-src' | 'media-src' | 'font-src' | 'frame-src'

/**
 * Other servers that a feature needs, found in `contentSources.ts` of `features/<feature>` or `data/<domain>`:
 * browsers refuse all that nobody named. Gets the build's `VITE_…` settings, and runs while building.
 */
export type ContentSources = (settings: Record<string, string>) => Partial<Record<Directive, string[]>>

export interface GearSourceProps {
  projectId: string
  onClose: () => void
}

/** A dialog that fills a project's gear list, found in `features/<feature>/gearSources.ts`. */
export interface GearSource {
  id: string
  order: number
  titleKey: string
  title: string
  icon: LucideIcon
  load: () => Promise<{ default: ComponentType<GearSourceProps> }>
}

/**
 * Takes what visitors of a public catalogue ask for, found in `features/<feature>/publicGearRequest.ts`. As long as no
 * feature does, their page offers no requests.
 */
export interface GearRequestPort {
  /** `link` is the last part of the page's address. */
  sendGearRequest: (link: string, request: PublicGearRequest) => Promise<void>
}

export const PagesContext = createContext<readonly FeatureRoute[]>([])
const noSections = Promise.resolve<readonly SettingsSection[]>([])
/** Answers the same promise each time: who needs the sections waits for it with `use`. */
export const SettingsSectionsContext = createContext(() => noSections)
export const ProjectTabsContext = createContext<readonly ProjectTab[]>([])
export const ProjectTabSectionsContext = createContext<readonly ProjectTabSection[]>([])
export const GearRequestContext = createContext<(() => Promise<GearRequestPort>) | undefined>(undefined)
export const GearSourcesContext = createContext<readonly GearSource[]>([])
/** Answers what can be searched for, listed in `features/<feature>/searchKinds.ts`. */
export const SearchKindsContext = createContext<() => Promise<readonly SearchKind[]>>(async () => [])

/** Whether a feature provides the page with this path of the route table: links to others lead nowhere yet. */
export const useHasPage = (path: string) => useContext(PagesContext).some((page) => page.path === path)
function useSections(isOfAccounting: boolean): readonly SettingsSection[] {
  const all = use(useContext(SettingsSectionsContext)())
  const pages = useContext(PagesContext)
  return useMemo(
    () =>
      all.filter(
        ({ group, page }) =>
          (group === 'accounting') === isOfAccounting && (!page || pages.some(({ path }) => path === page)),
      ),
    [all, pages, isOfAccounting],
  )
}
/** The sections of the settings, as features offer them. */
export const useSettingsSections = () => useSections(false)
/** The settings of the books, which have a page of their own. */
export const useAccountingSettings = () => useSections(true)
/** What a project can have as a tab. */
export const useProjectTabs = () => useContext(ProjectTabsContext)
/** What features add to the tabs of others. */
export const useProjectTabSections = () => useContext(ProjectTabSectionsContext)
/** Where gear for a list can come from. */
export const useGearSources = () => useContext(GearSourcesContext)
