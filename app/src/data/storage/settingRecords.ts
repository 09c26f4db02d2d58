import { type Change, type Changes, mergeVersions } from '@/data/changes'
import { separateRecords } from '@/data/records'
import {
  type CommonVersion,
  commonVersions,
  type SyncQuestion,
  syncQuestions,
} from '@/data/records/syncMarks'
import type { SyncState } from '@/data/sync/syncPorts'
import type { Database } from '@/shared/services/database'
import { isEqual } from '@/shared/utils/difference'
import { generateId } from '@/shared/utils/generateId'
import { ownValue } from '@/shared/utils/plain'
import {
  type AppSettingsSchema,
  appSettingsDb,
  changeAppSettings,
  readAppSettings,
  subscribeToAppSettings,
} from './appSettingsDb'
import { announceSetting, readShownSetting, showStoredSetting, subscribeToOtherTabs } from './userSetting'

const fields = new Map(
  separateRecords.flatMap(({ key, settingField }) => (settingField ? [[key, settingField]] : [])),
)

/** Beside each value stands the version that it rests on: both are written in one transaction. */
const versionKey = (key: string) => `version of ${key}`
const keyOfVersion = (name: string) => name.replace('::global', '')

/** The screens of this page that show a setting. */
interface Screens {
  read: (key: string) => unknown
  show: (key: string, value: unknown) => void
  announce: (key: string) => void
}

const screensOfPage: Screens = {
  read: readShownSetting,
  show: showStoredSetting,
  announce: announceSetting,
}

export type SettingRecords = ReturnType<typeof createSettingRecords>

/**
 * The values of the app settings as records, for sync: also those whose screen nobody has opened yet. What is received
 * is shown at once, and on the disk after `write`.
 */
export function createSettingRecords(
  database: Database<AppSettingsSchema> = appSettingsDb,
  screens: Screens = screensOfPage,
) {
  let stored: ReadonlyMap<string, unknown> = new Map()
  /** What is to be written, with the value that it was made from. */
  const due = new Map<string, { before: unknown; after: unknown }>()

  const valueFor = (key: string) =>
    due.has(key) ? due.get(key)?.after : (screens.read(key) ?? stored.get(key))
  const versionOf = (key: string) => valueFor(versionKey(key)) as CommonVersion | undefined

  function readRecord(key: string): object | undefined {
    const value = valueFor(key)
    // What is back at its standard has been set once: others have to hear of it.
    if (value === undefined && !versionOf(key)) return undefined
    return { [fields.get(key) as string]: value ?? [] }
  }

  const load = async () => {
    stored = await readAppSettings(database)
  }

  function commit(changes: Changes): void {
    for (const { key, id, after } of changes) {
      const isVersion = key === commonVersions.key
      const name = isVersion ? versionKey(keyOfVersion(id)) : key
      const before = due.has(name) ? due.get(name)?.before : valueFor(name)
      due.set(name, { before, after: isVersion ? after : ownValue(after, fields.get(key) as string) })
      if (!isVersion) screens.show(key, due.get(name)?.after)
    }
  }

  /**
   * Writes what was committed. Where somebody has edited a value meanwhile, nothing is written: both are merged, and
   * what then does not stand is answered. Call it again until nothing is.
   */
  async function write(): Promise<SyncQuestion[] | null> {
    if (!due.size) return null
    const writing = new Map(due)
    const refused: SyncQuestion[] = []
    let isMoved = false
    const written = await changeAppSettings((found) => {
      for (const [key, { before, after }] of writing) {
        const own = found.get(key)
        if (!fields.has(key) || isEqual(own, before) || isEqual(own, after)) continue
        isMoved = true
        const merged = unite(key, versionOf(key), before, own, after)
        refused.push(...merged.refused)
        due.set(key, { before: own, after: merged.value })
        screens.show(key, merged.value)
      }
      return new Map(isMoved ? [] : [...writing].map(([name, { after }]) => [name, after]))
    }, database)
    if (isMoved) return refused
    stored = new Map([...stored, ...written])
    for (const [name, change] of writing) {
      const latest = due.get(name)
      if (latest === change) due.delete(name)
      else if (latest) due.set(name, { ...latest, before: change.after })
      if (fields.has(name)) screens.announce(name)
    }
    return null
  }

  return {
    load,
    /** Whether a record, or the version that it rests on, is kept here. */
    holds: (key: string, id = '') =>
      fields.has(key) || (key === commonVersions.key && fields.has(keyOfVersion(id))),
    read: (key: string, id: string) =>
      key === commonVersions.key ? versionOf(keyOfVersion(id)) : readRecord(key),
    versions: () => [...fields.keys()].flatMap((key) => versionOf(key) ?? []),
    commit,
    write,
    /** A person's edit, as an answer to a question. */
    edit(key: string, change: (record: object) => object): Promise<unknown> {
      commit([{ key, id: 'global', after: change(readRecord(key) ?? {}) }])
      return write().then((refused) => refused && write())
    },
    /** Calls back with what was written in this tab or another one. Answers how to stop. */
    follow(onChange: (key: string) => void): () => void {
      const hear = (key: string) => {
        if (!fields.has(key)) return
        load().then(
          () => onChange(key),
          () => {}, // the next start compares all records
        )
      }
      const stops = [subscribeToAppSettings(hear), subscribeToOtherTabs(hear)]
      return () => {
        for (const stop of stops) stop()
      }
    },
  }
}

function unite(
  key: string,
  version: CommonVersion | undefined,
  common: unknown,
  mine: unknown,
  theirs: unknown,
) {
  const field = fields.get(key) as string
  const as = (value: unknown) => ({ [field]: value ?? [] })
  const merged = mergeVersions(undefined, { common: as(common), mine: as(mine), theirs: as(theirs) })
  const refused = merged.refused.map(
    ({ path, wanted, current }): SyncQuestion => ({
      id: [key, version?.rev, generateId()].join('/'),
      type: key,
      entityId: 'global',
      path,
      mine: wanted,
      theirs: current,
    }),
  )
  return { value: ownValue(merged.record, field), refused }
}

export const settingRecords = createSettingRecords()

/** The records of the state and those of the app settings, as one. */
export const withSettingRecords = (state: SyncState, settings: SettingRecords): SyncState => ({
  read: (key, id) => (settings.holds(key, id) ? settings.read(key, id) : state.read(key, id)),
  readAll(key) {
    if (settings.holds(key)) return [settings.read(key, '') ?? []].flat()
    return key === commonVersions.key ? [...state.readAll(key), ...settings.versions()] : state.readAll(key)
  },
  commit(changes) {
    const isSetting = ({ key, id }: Change) => settings.holds(key, id)
    state.commit(changes.filter((change) => !isSetting(change)))
    settings.commit(changes.filter(isSetting))
  },
  async saved() {
    // First what is asked about a setting: once the setting is written, nobody would ask any more.
    await state.saved()
    for (let refused = await settings.write(); refused; refused = await settings.write()) {
      state.commit(refused.map((after) => ({ key: syncQuestions.key, id: after.id, after })))
      await state.saved()
    }
  },
})
