import { getAppState, setPreferences } from '@/core/state'
import { type AutoGearRule, normalizeRules } from '@/data/auto-gear'
import { categoryOrder, writeCategoryOrder } from '@/data/auto-gear/services/autoGearCategoryOrder'
import { globalRules, writeGlobalRules } from '@/data/auto-gear/services/globalRulesStore'
import { type AutoGearPreset, presets, readPresets } from '@/data/auto-gear/services/presetStore'
import { type Preferences, preferences as preferencesKind } from '@/data/records/preferences'
import type { Locale } from '@/i18n'
import type { ThemeChoice } from '@/shared/contexts/appContexts'
import { readSettingsFile, writeSettingsFile } from '@/shared/utils/io/settingsFile'
import { isRecord } from '@/shared/utils/plain'
import { list } from '@/shared/utils/shape'

/** What goes into the file, and of which type it is: nothing about money, and no key of a service. */
const kept = {
  calendarRegion: 'string',
  currency: 'string',
  units: 'string',
  cameraColors: 'object',
  keyboardShortcuts: 'object',
  showItemCounts: 'boolean',
  showAutoBackups: 'boolean',
  autoBackupRetentionHours: 'number',
  undoToastEnabled: 'boolean',
  undoToastDurationMs: 'number',
  gearListsFollowRequirements: 'boolean',
  exportPreferences: 'object',
  autoGearHardwareDefaults: 'object',
  notifications: 'object',
  drivingMode: 'object',
} as const satisfies Partial<Record<keyof Preferences, string>>

const themes: readonly ThemeChoice[] = ['light', 'dark', 'pink', 'system']
const format = 'kvr.settings'

/** How Kelvora looks and behaves for somebody, without their projects. */
export interface Settings {
  theme?: ThemeChoice
  locale?: Locale
  preferences: Partial<Preferences>
  rules: readonly AutoGearRule[]
  presets: readonly AutoGearPreset[]
  categoryOrder: readonly string[]
}

function pickPreferences(stored: unknown): Partial<Preferences> {
  const given = isRecord(stored) ? stored : {}
  const fitting = Object.entries(kept).flatMap(([key, type]) => {
    const value = given[key]
    const isFitting = type === 'object' ? isRecord(value) : typeof value === type
    return isFitting ? [[key, value]] : []
  })
  return Object.fromEntries(fitting)
}

export async function collectSettings(look: Pick<Settings, 'theme' | 'locale'>): Promise<Settings> {
  const [rules, ownPresets, order] = await Promise.all([
    globalRules.ensureLoaded(),
    presets.ensureLoaded(),
    categoryOrder.ensureLoaded(),
  ])
  return {
    ...look,
    preferences: pickPreferences(getAppState().preferences),
    rules,
    presets: ownPresets,
    categoryOrder: order,
  }
}

export const settingsFile = (settings: Settings): string => writeSettingsFile(format, settings)

/** Reads a file that a person chose; null for any other file. What this version can't use is left out. */
export function readSettings(text: string): Settings | null {
  let file: Record<string, unknown>
  try {
    file = readSettingsFile(format, text)
  } catch {
    return null // The screen says that the file holds no settings.
  }
  const theme = themes.find((name) => name === file.theme)
  const locale = (['en', 'de'] as const).find((name) => name === file.locale)
  return {
    ...(theme && { theme }),
    ...(locale && { locale }),
    preferences: pickPreferences(file.preferences),
    rules: normalizeRules(file.rules),
    presets: readPresets(file.presets) ?? [],
    categoryOrder: list(file.categoryOrder).filter((name) => typeof name === 'string'),
  }
}

/** Rows of both; where they have one in common, the newer file counts. */
const united = <Row extends { id: string }>(own: readonly Row[], read: readonly Row[]): Row[] => {
  const ids = new Set(read.map(({ id }) => id))
  return [...own.filter(({ id }) => !ids.has(id)), ...read]
}

/** Puts settings in place, on all devices. Rules that the file doesn't know stay, unless `isWhole` says that it knows all. */
export function applySettings(settings: Settings, { isWhole = false } = {}): void {
  const { preferences, rules, categoryOrder: order } = settings
  setPreferences((current): Preferences => {
    const next = { ...current, ...preferences }
    if (isWhole) {
      for (const key of Object.keys(kept) as (keyof typeof kept)[]) {
        if (!(key in preferences)) delete next[key]
      }
    }
    return preferencesKind.read?.(next) ?? next
  })
  if (isWhole || rules.length) writeGlobalRules(isWhole ? rules : united(globalRules.get(), rules))
  if (isWhole || settings.presets.length)
    presets.write(isWhole ? settings.presets : united(presets.get(), settings.presets))
  if (order.length) writeCategoryOrder(order)
}
