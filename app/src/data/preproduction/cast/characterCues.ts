import type { Character } from '@/data/records/characters'
import type { Scene } from '@/data/records/scenes'
import { cueName, cuesOf } from '../script/characterCue'
import { plainScriptLines } from '../script/scriptText'

type ScriptScene = Pick<Scene, 'id' | 'body_text' | 'characters' | 'cast_ids'> &
  Partial<Pick<Scene, 'scene_number'>>

/** The scenes in which each name of the script occurs, by the name in capitals. */
function extractCharacterCues(scenes: readonly ScriptScene[]): Map<string, Set<string>> {
  const cues = new Map<string, Set<string>>()
  for (const scene of scenes) {
    const listed = (scene.characters ?? []).map(cueName)
    for (const name of [...listed, ...cuesOf(plainScriptLines(scene.body_text))]) {
      const key = name.toUpperCase()
      if (!key) continue
      const found = cues.get(key) ?? new Set()
      cues.set(key, found.add(scene.id))
    }
  }
  return cues
}

/** Names that speak, but for which nobody is cast. */
const nobodyAlone = new Set([
  'NARRATOR',
  'VOICE',
  'ALL',
  'EVERYONE',
  'BOTH',
  'ERZÄHLER',
  'STIMME',
  'ALLE',
  'BEIDE',
])

/** "RENÉ O'HARA" as one writes it: "René O'Hara". */
const displayNameOf = (cue: string): string =>
  cue
    .toLowerCase()
    .replace(/(^|[\s'’.-])(\p{L})/gu, (_, before: string, letter: string) => before + letter.toUpperCase())

export interface CastFromScript {
  /** Whether anybody speaks at all. */
  hasCues: boolean
  /** Names without a character yet, as cue and as display name. */
  missing: { cue: string; name: string }[]
  /** Characters who speak in scenes that don't name them, with the numbers of these. */
  unlinked: { name: string; scenes: string[] }[]
  /** Characters to add to each scene's cast, once every cue has its character. */
  linksOf: (
    idOfCue: (cue: string) => string | undefined,
  ) => { scene: ScriptScene; cast_ids: string[]; added: string[] }[]
}

/** What has to be made and linked so that everybody who speaks stands in the cast. */
export function planCastFromScript(
  scenes: readonly ScriptScene[],
  characters: readonly Pick<Character, 'id' | 'name'>[],
): CastFromScript {
  const known = new Map(characters.map(({ id, name }) => [name.trim().toUpperCase(), id]))
  const cues = [...extractCharacterCues(scenes)].filter(([cue]) => known.has(cue) || !nobodyAlone.has(cue))
  const linksOf: CastFromScript['linksOf'] = (idOfCue) =>
    scenes.flatMap((scene) => {
      const cast = scene.cast_ids ?? []
      const added = cues
        .filter(([, found]) => found.has(scene.id))
        .map(([cue]) => known.get(cue) ?? idOfCue(cue))
        .filter((id): id is string => id !== undefined && !cast.includes(id))
      return added.length ? { scene, cast_ids: [...cast, ...added], added } : []
    })
  const due = linksOf(() => undefined)
  return {
    hasCues: cues.length > 0,
    missing: cues.flatMap(([cue]) => (known.has(cue) ? [] : [{ cue, name: displayNameOf(cue) }])),
    unlinked: characters.flatMap(({ id, name }) => {
      const own = due.filter(({ added }) => added.includes(id))
      return own.length ? [{ name, scenes: own.map(({ scene }) => scene.scene_number ?? '') }] : []
    }),
    linksOf,
  }
}
