import { autoGearPresets } from '@/data/records/autoGear'
import { createUserSetting } from '@/data/storage'
import { reportError } from '@/shared/services/logger'
import { freeName } from '@/shared/utils/freeName'
import { generateId } from '@/shared/utils/generateId'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { isRecord, isSafeKey, nowIso } from '@/shared/utils/plain'
import { type AutoGearRule, normalizeRules } from '../autoGearSchema'

/** A saved set of rules. */
export interface AutoGearPreset {
  id: string
  name: string
  rules: AutoGearRule[]
  /** ISO 8601. */
  createdAt: string
  updatedAt: string
}

const untitled = 'Untitled Preset'

export function readPresets(stored: unknown): AutoGearPreset[] | undefined {
  if (!Array.isArray(stored)) return undefined
  return stored.filter(isRecord).map(({ id, name, rules, createdAt, updatedAt }) => ({
    id: typeof id === 'string' && id ? id : generateId(),
    name: typeof name === 'string' && name ? name : untitled,
    rules: normalizeRules(rules),
    createdAt: String(createdAt ?? ''),
    updatedAt: String(updatedAt ?? createdAt ?? ''),
  }))
}

/** The user's presets, which sync as one record. */
export const presets = createUserSetting<readonly AutoGearPreset[]>({
  kind: autoGearPresets,
  initial: [],
  read: readPresets,
  writeWarning: { message: 'Failed to persist presets to IDB', source: 'presetStore' },
  loadWarning: { message: 'Presets could not be loaded', source: 'presetStore' },
})

export function createPreset(name: string, rules: readonly AutoGearRule[]): AutoGearPreset {
  const now = nowIso()
  const preset: AutoGearPreset = {
    id: generateId(),
    name: freeName(
      name.trim() || untitled,
      presets.get().map((other) => other.name),
    ),
    rules: [...rules],
    createdAt: now,
    updatedAt: now,
  }
  presets.update((list) => [...list, preset])
  return preset
}

export const renamePreset = (id: string, name: string): void =>
  presets.update((list) =>
    list.map((preset) =>
      preset.id === id ? { ...preset, name: name.trim() || untitled, updatedAt: nowIso() } : preset,
    ),
  )

/** Answers how it comes back. */
export function deletePreset(id: string): () => void {
  const place = presets.get().findIndex((preset) => preset.id === id)
  const deleted = presets.get()[place]
  presets.update((list) => list.filter((preset) => preset.id !== id))
  return () => deleted && presets.update((list) => list.toSpliced(place, 0, deleted))
}

const readable = (file: object): string => JSON.stringify(file, null, 2)

export const exportPresetToJson = ({ name, rules }: AutoGearPreset): string =>
  readable({ type: 'autoGearPreset', version: 1, name, rules })

export const exportRuleToJson = (rule: AutoGearRule): string =>
  readable({ type: 'autoGearRule', version: 1, rule })

export type ImportedFile =
  { type: 'preset'; name: string; rules: AutoGearRule[] } | { type: 'rule'; rule: AutoGearRule }

/** The most characters of a file with rules; the rules of a whole career are far below. */
const largestRuleFile = 2_000_000
const mostRules = 1000

/** Why a file can't be used; screens look the words up by their text. */
export type ImportProblem =
  | 'File too large'
  | 'Invalid JSON'
  | 'Unsupported version'
  | 'missing rules array'
  | 'missing rule object'
  | 'Unknown file type'
  | 'Too many rules'

function refuse(reason: ImportProblem): never {
  reportError({ message: `Auto-gear import failed: ${reason}`, source: 'presetStore.parseImportedFile' })
  throw new Error(reason)
}

function parse(text: string): unknown {
  try {
    // Names that reach a prototype never get further than this.
    return JSON.parse(text, (key, value) => (isSafeKey(key) ? value : undefined))
  } catch {
    return undefined
  }
}

/** Reads a file that a person chose. It stores nothing; what is wrong with the file is the thrown message. */
export function parseImportedFile(text: string): ImportedFile {
  if (text.length > largestRuleFile) refuse('File too large')
  const file = parse(text)
  if (!isRecord(file)) refuse('Invalid JSON')
  if (file.version !== 1) refuse('Unsupported version')
  if (file.type === 'autoGearPreset') {
    if (!Array.isArray(file.rules)) refuse('missing rules array')
    if (file.rules.length > mostRules) refuse('Too many rules')
    const name = typeof file.name === 'string' ? file.name : 'Imported Preset'
    return { type: 'preset', name: name || untitled, rules: normalizeRules(file.rules) }
  }
  if (file.type !== 'autoGearRule') refuse('Unknown file type')
  const [rule] = isRecord(file.rule) ? normalizeRules([file.rule]) : []
  return rule ? { type: 'rule', rule } : refuse('missing rule object')
}

/** Reads a file of rules, if it is not too large. */
export async function readRuleFile(file: Blob): Promise<ImportedFile> {
  return file.size > largestRuleFile * 2
    ? refuse('File too large')
    : parseImportedFile(await readTextFile(file))
}
