import type { Character } from '@/data/records/characters'
import type { Scene } from '@/data/records/scenes'
import { cueName, cuesOfScenes, mayBeName } from '../script/characterCue'
import { plainScriptLines } from '../script/scriptText'
import { actingNames } from './actingNames'

type ScriptScene = Pick<Scene, 'id' | 'body_text' | 'characters' | 'cast_ids'> &
  Partial<Pick<Scene, 'scene_number' | 'is_omitted'>>

const isSmall = /\p{Ll}/u
const offScreen = /\((?:[^)]*\s)?(?:v\.? ?o|o\.? ?[sc]|off)\b/i

/** Names that speak, but for which nobody is cast. */
const nobodyAlone = new Set([
  'NARRATOR',
  'ANNOUNCER',
  'VOICE',
  'VOICE OVER',
  'VOICE-OVER',
  'VOICEOVER',
  'VO',
  'ALL',
  'EVERYONE',
  'BOTH',
  'ERZÄHLER',
  'ERZÄHLERIN',
  'SPRECHER',
  'SPRECHERIN',
  'STIMME',
  'OFF',
  'OFF-SPRECHER',
  'OFF-SPRECHERIN',
  'OFF-STIMME',
  'ALLE',
  'BEIDE',
])

/** Whether a cue leaves open who is in the picture: "NARRATOR", or "EBBA (V.O.)" each time. */
function isVoiceAlone(cue: string, lines: readonly string[]): boolean {
  const own = lines.filter((line) => cueName(line) === cue)
  return nobodyAlone.has(cue.toUpperCase()) || (own.length > 0 && own.every((line) => offScreen.test(line)))
}

/** Finds names in capitals as whole words, also in "EBBAs Hand". Of "MARY ANN" and "MARY" it finds the one that is meant. */
function namesIn(names: Iterable<string>): (line: string) => string[] {
  const longestFirst = [...names].filter(({ length }) => length > 1).sort((a, b) => b.length - a.length)
  if (!longestFirst.length) return () => []
  const words = longestFirst.map((name) => name.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|')
  const pattern = new RegExp(`(?<![\\p{L}\\p{N}])(?:${words})(?=s?(?![\\p{L}\\p{N}]))`, 'gu')
  return (line) => line.match(pattern) ?? []
}

/** Who speaks at a cue such as "MARTA & ILJA". "MAN 1 & 2" and a pair that is one character stay together. */
function speakersOf(cue: string, known: ReadonlyMap<string, string>): string[] {
  const names = cue.split(/\s*[&+]\s*|\s+(?:AND|UND)\s+/)
  return known.has(cue.toUpperCase()) || !names.every(mayBeName) ? [cue] : names
}

interface Cue {
  /** As the script writes it: in capitals "GROßMUTTER" would be "GROSSMUTTER". */
  written: string
  scenes: Set<string>
}

/**
 * The scenes in which each name of the script occurs, by the name in capitals: of all who speak, and of those who act
 * without a word, such as "EBBA sits between two old men". Where somebody in the picture speaks, only known names act:
 * others in capitals are mostly props and noises there.
 */
function extractCharacterCues(
  scenes: readonly ScriptScene[],
  known: ReadonlyMap<string, string>,
): Map<string, Cue> {
  const cues = new Map<string, Cue>()
  const add = (name: string, { id }: ScriptScene) => {
    const key = name.toUpperCase()
    if (!key) return
    const cue = cues.get(key) ?? { written: name, scenes: new Set() }
    cue.scenes.add(id)
    cues.set(key, cue)
  }
  const read = scenes.map((scene) => ({ scene, lines: plainScriptLines(scene.body_text) }))
  const spoken = cuesOfScenes(read.map(({ lines }) => lines))
  for (const [index, { scene, lines }] of read.entries()) {
    const cuesHere = [...(scene.characters ?? []).map(cueName), ...(spoken[index] ?? [])]
    for (const name of cuesHere.flatMap((cue) => speakersOf(cue, known))) add(name, scene)
    if (!cuesHere.every((cue) => isVoiceAlone(cue, lines))) continue
    for (const name of actingNames(lines)) add(name, scene)
  }
  const find = namesIn([...cues.keys(), ...known.keys()])
  for (const { scene, lines } of read) {
    // In a line of capitals alone, such as a heading, a name says nothing of who is there.
    for (const line of lines.filter((text) => isSmall.test(text)))
      for (const name of find(line.replaceAll('ß', 'SS'))) add(name, scene)
  }
  return cues
}

/** "RENÉ O'HARA" as one writes it: "René O'Hara". */
const displayNameOf = (cue: string): string =>
  cue
    .toLowerCase()
    .replace(/(^|[\s'’.-])(\p{L})/gu, (_, before: string, letter: string) => before + letter.toUpperCase())

export interface CastFromScript {
  /** Whether the script names anybody at all. */
  hasCues: boolean
  /** Names without a character yet, as cue and as display name. */
  missing: { cue: string; name: string }[]
  /** Characters who are in scenes that don't name them, with the numbers of these. */
  unlinked: { name: string; scenes: string[] }[]
  /** Characters to add to each scene's cast, once every cue has its character. */
  linksOf: (
    idOfCue: (cue: string) => string | undefined,
  ) => { scene: ScriptScene; cast_ids: string[]; added: string[] }[]
}

/** What has to be made and linked so that everybody in the script stands in the cast. Nobody is cast for omitted scenes. */
export function planCastFromScript(
  all: readonly ScriptScene[],
  characters: readonly Pick<Character, 'id' | 'name'>[],
): CastFromScript {
  const scenes = all.filter(({ is_omitted }) => !is_omitted)
  const known = new Map(characters.map(({ id, name }) => [name.trim().toUpperCase(), id]))
  const cues = [...extractCharacterCues(scenes, known)].filter(
    ([cue]) => known.has(cue) || !nobodyAlone.has(cue),
  )
  const linksOf: CastFromScript['linksOf'] = (idOfCue) =>
    scenes.flatMap((scene) => {
      const cast = scene.cast_ids ?? []
      const added = cues
        .filter(([, found]) => found.scenes.has(scene.id))
        .map(([cue]) => known.get(cue) ?? idOfCue(cue))
        .filter((id): id is string => id !== undefined && !cast.includes(id))
      return added.length ? { scene, cast_ids: [...cast, ...added], added } : []
    })
  const due = linksOf(() => undefined)
  return {
    hasCues: cues.length > 0,
    missing: cues.flatMap(([cue, { written }]) =>
      known.has(cue) ? [] : [{ cue, name: displayNameOf(written) }],
    ),
    unlinked: characters.flatMap(({ id, name }) => {
      const own = due.filter(({ added }) => added.includes(id))
      return own.length ? [{ name, scenes: own.map(({ scene }) => scene.scene_number ?? '') }] : []
    }),
    linksOf,
  }
}
