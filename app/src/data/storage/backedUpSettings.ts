import type { SeparateRecord } from '@/data/recordKind'
import { separateRecords } from '@/data/records'
import { syncEngine } from '@/data/sync'
import { reportWarn } from '@/shared/services/logger'
import { isRecord, isSafeKey, ownValue } from '@/shared/utils/plain'
import type { OpenRecord } from '@/types'
import { changeAppSettings, readAppSettings } from './appSettingsDb'
import { announceSetting, showStoredSetting, storeSettingsAgain } from './userSetting'

/** What backups carry of the values that exist once per user: each one by its id. */

type Setting = SeparateRecord & { settingField: string }
const settings = separateRecords.filter((kind): kind is Setting => kind.settingField !== undefined)

/** The largest setting in characters; the rules of a whole career are far below. */
const largestSetting = 5_000_000

/** All settings; undefined when they cannot be read: a backup that says nothing of them changes none. */
export async function readUserSettings(): Promise<OpenRecord | undefined> {
  try {
    const saved = await readAppSettings()
    return Object.fromEntries(settings.flatMap(({ key }) => (saved.has(key) ? [[key, saved.get(key)]] : [])))
  } catch (error) {
    reportWarn({
      message: 'The user settings are missing in a backup',
      error,
      source: 'storage.readUserSettings',
    })
    return undefined
  }
}

/** The value as plain data of ours; throws for anything else. */
async function checkSetting({ key: name, settingField }: Setting, value: unknown): Promise<unknown[]> {
  const text = JSON.stringify(value)
  if (!Array.isArray(value) || text.length > largestSetting) throw new Error(`${name} is no list or too long`)
  const list: unknown[] = JSON.parse(text, (key, entry) => (isSafeKey(key) ? entry : undefined))
  const { validateDataWithReason } = await import('../sync/validation')
  const { reason } = validateDataWithReason(name, { [settingField]: list })
  if (reason) throw new Error(reason)
  return list
}

/** Adds the records that the device lacks. Of other lists, such as an order of names, its own stays. */
function mergeLists(own: unknown, incoming: unknown[]): unknown {
  if (!Array.isArray(own)) return incoming
  const known = new Set(own.map((entry) => ownValue(entry, 'id')))
  const added = incoming.filter((entry) => isRecord(entry) && !known.has(entry.id))
  return added.length ? [...own, ...added] : own
}

type Decide = (own: unknown, incoming: unknown[] | undefined) => unknown

/** Answers false when some of the settings could not be taken over; the device's own then stay. */
async function takeSettings(backup: unknown, decide: Decide): Promise<boolean> {
  if (backup === undefined) return true // made before backups held settings
  const source = 'storage.takeSettings'
  let isComplete = isRecord(backup)
  const incoming = new Map<Setting, unknown[] | undefined>()
  for (const setting of isRecord(backup) ? settings : []) {
    const value = ownValue(backup, setting.key)
    try {
      incoming.set(setting, value === undefined ? undefined : await checkSetting(setting, value))
    } catch (error) {
      isComplete = false
      reportWarn({ message: `The backup's ${setting.key} cannot be used`, error, source })
    }
  }
  try {
    const changes = await changeAppSettings((saved) => {
      const next = [...incoming].map(([{ key }, value]) => [key, decide(saved.get(key), value)] as const)
      return new Map(next.filter(([key, value]) => value !== saved.get(key)))
    })
    for (const { key } of settings) {
      if (!changes.has(key)) continue
      const value = changes.get(key)
      showStoredSetting(key, value)
      announceSetting(key)
      syncEngine.enqueueChange(key, 'global', value === undefined).catch(() => {}) // Sync sends the next change.
    }
  } catch (error) {
    isComplete = false
    reportWarn({ message: 'The settings of a backup could not be saved', error, source })
  }
  return isComplete
}

/** Adds what a backup holds to the user's settings. */
export const importUserSettings = (backup: unknown): Promise<boolean> =>
  takeSettings(backup, (own, incoming) => (incoming ? mergeLists(own, incoming) : own))

/** Puts the user's settings back as they were. Folders, rules and the like that were made since then stay. */
export const restoreUserSettings = (backup: unknown): Promise<boolean> =>
  takeSettings(backup, (own, incoming) =>
    incoming ? mergeLists(incoming, Array.isArray(own) ? own : []) : own,
  )

/** After the browser has emptied the databases: what this page knows comes back first, the rest from a backup. */
export async function rescueUserSettings(backup: unknown): Promise<void> {
  await storeSettingsAgain()
  await takeSettings(backup, (own, incoming) => own ?? incoming)
}
