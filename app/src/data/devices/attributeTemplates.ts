/*
 * Mines the attributes of stock devices into templates, ranks them against what a user types and
 * keeps the names that were used last. Search and recent list both wait for the one promise that
 * buildAttributeTemplates holds. The settings store only names, newest first, which are matched
 * with templates on reading. A list under the older localStorage key is taken over when the
 * settings have none.
 */
import { getSetting, setSetting } from '@/shared/services/settings'
import type { DeviceAttribute, DeviceAttributeType, LibraryItem } from '@/types'
import { formatDisplayName } from './attributeNames'
import { loadStockDevices } from './stockLibraryService'

/** An attribute that stock devices carry, offered to whoever describes an own device. */
export interface AttributeTemplate {
  id: string
  name: string
  displayName: string
  type: DeviceAttributeType
  unit: string
  category: string
  /** Device categories in which at least 30 % of the devices have it. */
  typicalFor: string[]
  /**
   * Comes from the first device found with the attribute; empty where its value holds nothing but
   * objects.
   */
  exampleValue: string
}

export interface AttributeTemplateMatch {
  template: AttributeTemplate
  isExisting: boolean
  isTypical: boolean
  /**
   * With a query, 0 means no match. Without one, typical templates have 100 and the others 0.
   */
  matchScore: number
}

const typicalShare = 0.3
const recentKey = 'recentDeviceAttributes'
const olderRecentKey = 'rigsheet-ed-attr-recent-global-v1'
const maxRecent = 12

function toExample(value: unknown): string {
  const parts = Array.isArray(value) ? value : [value]
  // ['SDI', null, 3] becomes "SDI, 3"; an object would only read "[object Object]".
  return parts.filter((part) => part !== null && part !== undefined && typeof part !== 'object').join(', ')
}

function mineTemplates(devices: readonly LibraryItem[]): AttributeTemplate[] {
  const devicesIn = new Map<string, number>()
  const found = new Map<string, { first: DeviceAttribute; countIn: Map<string, number> }>()
  for (const { category = '', attributes = [] } of devices) {
    devicesIn.set(category, (devicesIn.get(category) ?? 0) + 1)
    // Keyed by name, type and category, so an attribute listed twice on one device counts once for
    // its category.
    const own = new Map(
      attributes.map((entry) => [JSON.stringify([entry.name, entry.type, entry.category]), entry]),
    )
    for (const [identity, attribute] of own) {
      // The first device with the attribute supplies label, unit and example; later ones only
      // raise the count.
      const entry = found.get(identity) ?? { first: attribute, countIn: new Map<string, number>() }
      found.set(identity, entry)
      entry.countIn.set(category, (entry.countIn.get(category) ?? 0) + 1)
    }
  }
  // Among 3 devices the threshold is 0.9, so one is enough; among 4 it is 1.2, so it takes two.
  // Devices without a category are counted, but the empty name is never listed as typical.
  return [...found.values()]
    .map(({ first, countIn }) => ({
      id: `template-${first.name}`,
      name: first.name,
      displayName: first.displayName || formatDisplayName(first.name),
      type: first.type,
      unit: first.unit ?? '',
      category: first.category || 'General',
      typicalFor: [...countIn]
        .filter(([category, count]) => category && count >= typicalShare * (devicesIn.get(category) ?? 0))
        .map(([category]) => category),
      exampleValue: toExample(first.value),
    }))
    .sort((a, b) => a.displayName.localeCompare(b.displayName))
}

let templates: Promise<AttributeTemplate[]> | undefined

/** Made once from the stock devices, which do not change while the page stands. */
export function buildAttributeTemplates(): Promise<AttributeTemplate[]> {
  // Calls made during loading share this promise. The callback runs after the assignment, so the
  // reset inside it is not overwritten.
  templates ??= loadStockDevices().then((devices) => {
    if (devices.length === 0) templates = undefined // No catalogue yet: look again next time.
    return mineTemplates(devices)
  })
  return templates
}

/**
 * Expects a query in lower case that is not empty, since every text starts with the empty one and
 * would score 80. The first test that holds decides.
 */
function scoreOf({ name, displayName }: AttributeTemplate, query: string): number {
  const texts = [name.toLowerCase(), displayName.toLowerCase()]
  if (texts.includes(query)) return 100
  if (texts.some((text) => text.startsWith(query))) return 80
  if (texts.some((text) => text.includes(query))) return 60
  // Splits before capitals and at "_" or "-": powerDrawWatts gives power, draw and watts.
  const words = name.split(/(?=[A-Z])|[_-]/).map((word) => word.toLowerCase())
  const hits = query.split(/\s+/).filter((part) => words.some((word) => word.startsWith(part))).length
  // One matching word gives 50, two give 60, as much as a match inside the text.
  return hits > 0 ? 40 + 10 * hits : 0
}

/** The templates that fit what is typed, those that devices of this category usually have first. */
export async function searchAttributeTemplates(
  query: string,
  category: string,
  existingNames: readonly string[] = [],
): Promise<AttributeTemplateMatch[]> {
  const text = query.trim().toLowerCase()
  const matches = (await buildAttributeTemplates()).map((template) => {
    const isTypical = template.typicalFor.includes(category)
    const score = text ? scoreOf(template, text) : 0
    const bonus = isTypical ? (text ? 50 : 100) : 0
    // Being typical lifts a match but cannot make one: a template that the query misses stays at 0
    // and is filtered out.
    const matchScore = text && score === 0 ? 0 : score + bonus
    return { template, isExisting: existingNames.includes(template.name), isTypical, matchScore }
  })
  // Without a query every template stays. Those in existingNames are only marked, not removed.
  return matches
    .filter(({ matchScore }) => !text || matchScore > 0)
    .sort(
      (a, b) =>
        b.matchScore - a.matchScore ||
        Number(b.isTypical) - Number(a.isTypical) ||
        a.template.displayName.localeCompare(b.template.displayName),
    )
}

const toNames = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((name): name is string => typeof name === 'string') : []

function recentNames(): string[] {
  const names = toNames(getSetting<unknown>(recentKey, null))
  if (names.length > 0) return names
  // JSON.parse throws on broken text; recentAttributeTemplates catches that and returns an empty
  // list.
  const older = toNames(JSON.parse(localStorage.getItem(olderRecentKey) ?? '[]'))
  // Copied over so that later reads find the names in the settings and return before this
  // fallback.
  if (older.length > 0) setSetting(recentKey, older)
  return older
}

/** The templates of the attributes that the user added last, the newest first. */
export async function recentAttributeTemplates(): Promise<AttributeTemplate[]> {
  try {
    const known = await buildAttributeTemplates()
    // Keeps the order of the names; one without a template adds nothing.
    return recentNames().flatMap((name) => known.find((template) => template.name === name) ?? [])
  } catch {
    return [] // Suggestions are a help, never a hurdle.
  }
}

/** Called when the user adds an attribute to a device. */
export function rememberAttributeName(name: string): void {
  // Taking the name out first moves a repeated one to the front instead of listing it twice.
  const others = toNames(getSetting<unknown>(recentKey, null)).filter((other) => other !== name)
  // Beyond 12 names the oldest falls off the end.
  setSetting(recentKey, [name, ...others].slice(0, maxRecent))
}
