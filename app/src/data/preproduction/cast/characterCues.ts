import type { Character } from '@/data/records/characters'
import type { Scene } from '@/data/records/scenes'
import { cueName, cuesOf } from '../script/characterCue'
import { plainScriptLines } from '../script/scriptText'

type ScriptScene = Pick<Scene, 'id' | 'body_text' | 'characters' | 'name' | 'heading' | 'cast_ids'>

/** The scenes in which each name of the script occurs, by the name in capitals. */
export function extractCharacterCues(scenes: readonly ScriptScene[]): Map<string, Set<string>> {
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

const noSuggestion = new Set([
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

/** Names that speak in the script but are no characters yet; words of scene titles are usually none. */
export function suggestCharacters(
  scenes: readonly ScriptScene[],
  characters: readonly Pick<Character, 'name'>[],
): string[] {
  const known = new Set(characters.map(({ name }) => name.trim().toUpperCase()))
  const titles = new Set(scenes.flatMap(({ name }) => name?.toUpperCase().split(/[^\p{L}\p{N}'’-]+/u) ?? []))
  return [...extractCharacterCues(scenes).keys()]
    .filter((name) => !known.has(name) && !noSuggestion.has(name) && !titles.has(name))
    .sort((first, second) => first.localeCompare(second))
}

/** "RENÉ O'HARA" as one writes it: "René O'Hara". */
export const displayNameOf = (cue: string): string =>
  cue
    .toLowerCase()
    .replace(/(^|[\s'’.-])(\p{L})/gu, (_, before: string, letter: string) => before + letter.toUpperCase())

export interface CastFromScript {
  /** Whether anybody speaks at all. */
  hasCues: boolean
  /** Names without a character yet, as cue and as display name. */
  missing: { cue: string; name: string }[]
  /** Characters to add to each scene's cast, once every cue has its character. */
  linksOf: (
    idOfCue: (cue: string) => string | undefined,
  ) => { scene: ScriptScene; cast_ids: string[]; added: number }[]
}

/** What has to be made and linked so that everybody who speaks stands in the cast. */
export function planCastFromScript(
  scenes: readonly ScriptScene[],
  characters: readonly Pick<Character, 'id' | 'name'>[],
): CastFromScript {
  const cues = extractCharacterCues(scenes)
  const known = new Map(characters.map(({ id, name }) => [name.trim().toUpperCase(), id]))
  return {
    hasCues: cues.size > 0,
    missing: [...cues.keys()]
      .filter((cue) => !known.has(cue))
      .map((cue) => ({ cue, name: displayNameOf(cue) })),
    linksOf: (idOfCue) =>
      scenes.flatMap((scene) => {
        const cast = scene.cast_ids ?? []
        const added = [...cues]
          .filter(([, found]) => found.has(scene.id))
          .map(([cue]) => known.get(cue) ?? idOfCue(cue))
          .filter((id): id is string => id !== undefined && !cast.includes(id))
        return added.length ? { scene, cast_ids: [...cast, ...added], added: added.length } : []
      }),
  }
}
