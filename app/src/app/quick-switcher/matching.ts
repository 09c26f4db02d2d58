import type { Translate } from '@/i18n'
import { normalizeSearchText } from '@/shared/utils/searchUtils'

/** How well a command fits what was typed; higher is better. */
export const COMMAND_MATCH = {
  labelExact: 100,
  labelPrefix: 80,
  keywordExact: 70,
  labelSubstring: 60,
  keywordPrefix: 50,
  keywordSubstring: 30,
} as const

export interface CommandWords {
  label: string
  /** Further words under which the entry is found. */
  keywords?: readonly string[]
}

/** Takes a normalised query; 0 for no match. */
export function scoreCommandMatch(command: CommandWords | null | undefined, query: string): number {
  if (!command) return 0
  const label = normalizeSearchText(command.label)
  if (label === query) return COMMAND_MATCH.labelExact
  if (label.startsWith(query)) return COMMAND_MATCH.labelPrefix
  if (label.includes(query)) return COMMAND_MATCH.labelSubstring
  let best = 0
  for (const keyword of Array.isArray(command.keywords) ? (command.keywords as readonly string[]) : []) {
    const word = normalizeSearchText(keyword)
    if (!word) continue
    if (word === query) best = Math.max(best, COMMAND_MATCH.keywordExact)
    else if (word.startsWith(query)) best = Math.max(best, COMMAND_MATCH.keywordPrefix)
    else if (word.includes(query)) best = Math.max(best, COMMAND_MATCH.keywordSubstring)
  }
  return best
}

export interface ContextualAction {
  id: string
  label: string
  route: string
  icon: 'plus' | 'contacts' | 'archive' | 'briefcase'
}

/** What somebody may want to do on the page that is open. */
export function getContextualActions(
  projectId: string | null | undefined,
  pathname: string | null | undefined,
  t: Translate,
): ContextualAction[] {
  const path = pathname ?? ''
  const project = projectId || /^\/project\/([^/?#]+)/.exec(path)?.[1]
  if (project) {
    return [
      {
        id: 'ctx-add-gear',
        label: t('quickSwitcher.contextual.addGear', 'Add gear to this project'),
        route: `/project/${project}?tab=gearlist&action=add-item`,
        icon: 'plus',
      },
      {
        id: 'ctx-view-crew',
        label: t('quickSwitcher.contextual.viewCrew', 'Open crew of this project'),
        route: `/project/${project}?tab=crew`,
        icon: 'contacts',
      },
      {
        id: 'ctx-archive-project',
        label: t('quickSwitcher.contextual.archiveProject', 'Archive this project'),
        route: `/?action=archive&projectId=${project}`,
        icon: 'archive',
      },
    ]
  }
  if (!path.startsWith('/library') && !path.startsWith('/device-library')) return []
  return [
    {
      id: 'ctx-browse-owned',
      label: t('quickSwitcher.contextual.browseOwned', 'Browse owned gear'),
      route: '/owned-gear',
      icon: 'briefcase',
    },
  ]
}

/** Kinds of which a person types the name to go there. Gear has the same names in many places. */
const jumpTypes: ReadonlySet<string> = new Set(['project', 'command', 'contact', 'rentalHouse'])

/** A normalised label by its letters and figures alone: "grunspan musikvideo". */
export const labelKey = (label: string): string => label.replace(/[^\p{L}\p{N}]+/gu, ' ').trim()

interface DeviceNames {
  name: string
  brand?: string | null | undefined
  aliases?: readonly string[] | undefined
}

/** Whether a normalised query is the whole name of a device, with its maker or without. */
export function isNameOfDevice({ name, brand, aliases = [] }: DeviceNames, query: string): boolean {
  const keyOf = (text: string) => labelKey(normalizeSearchText(text))
  const maker = `${keyOf(brand ?? '')} `
  const ownName = (text: string) =>
    keyOf(text).startsWith(maker) ? keyOf(text).slice(maker.length) : keyOf(text)
  return query !== '' && [name, ...aliases].some((text) => ownName(text) === ownName(query))
}

interface LabelledSection {
  id: string
  type: string
  items?: readonly { label?: string }[]
}

export interface JumpTarget {
  sectionId: string
  itemIndex: number
}

/** The result that a normalised query names, else the first one that it begins. */
export function findLabelJumpTarget(
  sections: readonly LabelledSection[] | null | undefined,
  query: string,
): JumpTarget | null {
  if (!query || !Array.isArray(sections)) return null
  let begun: JumpTarget | null = null
  for (const { id, type, items } of sections as readonly LabelledSection[]) {
    if (!jumpTypes.has(type)) continue
    for (const [itemIndex, { label }] of (items ?? []).entries()) {
      const key = labelKey(normalizeSearchText(label))
      if (!key) continue
      if (key === query) return { sectionId: id, itemIndex }
      if (key.startsWith(query)) begun ??= { sectionId: id, itemIndex }
    }
  }
  return begun
}
