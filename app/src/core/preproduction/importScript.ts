import { isInEpisode, isSceneShot, keysInOrder, splitSceneNumber } from '@/data/preproduction'
import { planCastFromScript } from '@/data/preproduction/cast'
import {
  compareInSteps,
  findKept,
  type ParsedScene,
  plainScriptLines,
  planRevision,
  revisedFields,
  type ScriptRevision,
} from '@/data/preproduction/script'
import { characters } from '@/data/records/characters'
import { episodes } from '@/data/records/episodes'
import { type Scene, scenes } from '@/data/records/scenes'
import { scripts } from '@/data/records/scripts'
import { throughSteps } from '@/shared/utils/inSlices'
import { nowIso } from '@/shared/utils/plain'
import { addRecord, freeId, getRecord, inOneStep, patchRecords, type Step, updateRecord } from '../records'
import {
  getCharacters,
  getEpisodes,
  getFloorPlans,
  getMoodboardItems,
  getScenes,
  getScripts,
  getShots,
} from './parts'
import { deleteScene, followHeadings, updateScene } from './scenes'

/**
 * The scenes that a script is compared with: those of its episode, or those that are in none. Others would seem to be no
 * longer in the script.
 */
export const scenesOfEpisode = (projectId: string, episodeId: string | null): readonly Scene[] => {
  const all = getEpisodes(projectId)
  const episode = all.find(({ id }) => id === episodeId)
  return getScenes(projectId).filter((scene) =>
    episode ? isInEpisode(scene, episode) : !all.some((other) => isInEpisode(scene, other)),
  )
}

/** The number of the episode that all scenes of a script name, as in "5/12". */
function numberedEpisode(scenes: readonly Pick<Scene, 'scene_number'>[]): number | undefined {
  const [first, ...others] = new Set(scenes.map(({ scene_number }) => splitSceneNumber(scene_number).episode))
  return others.length ? undefined : first
}

/**
 * The episode of which a script is a new version: a third of its scenes are there, with their words, and name no other
 * episode. Another script is that of the episode that its scenes name, else of the one that is open, unless that has a
 * script: then it begins the first episode that has none.
 */
export function findEpisodeOfScript(
  projectId: string,
  incoming: readonly ParsedScene[],
  openId: string | null = null,
): string | null {
  const isKept = findKept(incoming)
  const all = getEpisodes(projectId)
  const candidates = [null, ...all.map(({ id }) => id)].map((id) => {
    const scenes = scenesOfEpisode(projectId, id)
    const count = scenes.filter(isKept).length
    return { id, count, isEmpty: !scenes.length }
  })
  const [best] = candidates.toSorted((one, other) => other.count - one.count)
  const number = numberedEpisode(incoming)
  // People may count their episodes otherwise than the script.
  const isNamedSo = (id: string | null) => numberedEpisode(scenesOfEpisode(projectId, id)) === number
  const named =
    number === undefined
      ? undefined
      : (all.find((episode) => episode.number === number) ?? all.find(({ id }) => isNamedSo(id)))
  if (best && best.count > 0 && best.count >= incoming.length / 3 && (!named || isNamedSo(best.id)))
    return best.id
  if (named) return named.id
  if (openId && getScripts(projectId).every(({ episode_id }) => episode_id !== openId)) return openId
  const empty = candidates.find(({ id, isEmpty }) => id && isEmpty)
  if (empty) return empty.id
  // Of an episode that is still missing here: it must not take the place of the open one.
  const isMissing = number !== undefined && !scenesOfEpisode(projectId, null).length
  return isMissing ? null : openId
}

export const compareScript = (
  projectId: string,
  episodeId: string | null,
  incoming: readonly ParsedScene[],
): ScriptRevision => planRevision(incoming, scenesOfEpisode(projectId, episodeId))

/** Compares a script with the scenes that are there, without holding up the page. */
export const compareScriptInSlices = (
  projectId: string,
  episodeId: string | null,
  incoming: readonly ParsedScene[],
  signal: AbortSignal,
): Promise<ScriptRevision> =>
  throughSteps(compareInSteps(incoming, scenesOfEpisode(projectId, episodeId)), signal)

/** Others may have edited while the preview was open. */
function isCurrent({ scenes: revised, removed }: ScriptRevision, existing: readonly Scene[]): boolean {
  const compared = new Set([...revised.map(({ before }) => before), ...removed])
  compared.delete(undefined)
  return compared.size === existing.length && existing.every((scene) => compared.has(scene))
}

/** The characters that the text of each scene names, by the scene's id. */
const castInText = (projectId: string, list: readonly Scene[]): ReadonlyMap<string, readonly string[]> => {
  const uncast = list.map((scene) => ({ ...scene, cast_ids: [], is_omitted: false }))
  const links = planCastFromScript(uncast, getCharacters(projectId)).linksOf(() => undefined)
  return new Map(links.map(({ scene, cast_ids }) => [scene.id, cast_ids]))
}

/** Whether people have added somebody to the cast of a scene. Those who speak in it are found by the application. */
const hasOwnCast = (scene: Scene): boolean => {
  if (!scene.cast_ids?.length) return false
  const speaking = castInText(scene.project_id, [scene]).get(scene.id)
  return scene.cast_ids.some((id) => !speaking?.includes(id))
}

/** The words of a text with a blank around each: "Ida" is not in "Friday". */
const spaced = (text: string): string => ` ${(text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? []).join(' ')} `

const wordsOf = (list: readonly Scene[]): string =>
  spaced(list.flatMap(({ body_text }) => plainScriptLines(body_text)).join('\n'))

/** Whether words name somebody, in capitals or not: the director may need whoever is only mentioned. */
const isMentioned = (id: string, words: string): boolean => {
  const name = spaced(getRecord(characters, id)?.name ?? '').trimEnd()
  return !!name && (words.includes(`${name} `) || words.includes(`${name}s `)) // "Idas Hut"
}

/**
 * Call sheets ask for the cast of each scene: once scenes have one, those whom a new version writes into a scene join it,
 * and those whom it writes out leave it. Whom people have taken out of a scene, or added to it, stays so. So does whoever
 * is in no scene any more: mostly the role has another name now, and its actor still has to come.
 */
function followCast(projectId: string, episodeId: string | null, before: readonly Scene[]): void {
  if (!before.some(({ cast_ids }) => cast_ids?.length)) return
  const old = new Map(before.map((scene) => [scene.id, scene]))
  const changed = getScenes(projectId).filter(({ id, body_text }) => old.get(id)?.body_text !== body_text)
  const wereThere = castInText(
    projectId,
    changed.flatMap(({ id }) => old.get(id) ?? []),
  )
  const areThere = castInText(projectId, changed)
  let script: string | undefined
  const isWrittenOut = (id: string, scene: Scene): boolean => {
    if (isMentioned(id, wordsOf([scene]))) return false
    script ??= wordsOf(scenesOfEpisode(projectId, episodeId).filter(({ is_omitted }) => !is_omitted))
    return isMentioned(id, script)
  }
  const patches = changed.flatMap((scene): [string, Partial<Scene>][] => {
    const { id, cast_ids: cast = [] } = scene
    const namedBefore = wereThere.get(id) ?? []
    const named = areThere.get(id) ?? []
    const added = named.filter((one) => !cast.includes(one) && !namedBefore.includes(one))
    const kept = cast.filter(
      (one) => !namedBefore.includes(one) || named.includes(one) || !isWrittenOut(one, scene),
    )
    const isSame = !added.length && kept.length === cast.length
    return isSame ? [] : [[id, { cast_ids: [...kept, ...added] }]]
  })
  patchRecords(scenes, new Map(patches))
}

/** Whether people have added something to a scene that would go with it. What the application did is done again. */
export function isWorkedOn(scene: Scene): boolean {
  const { id, project_id, breakdown, name, setup_time_camera_mins, setup_time_lighting_mins } = scene
  return Boolean(
    name ||
      setup_time_camera_mins ||
      setup_time_lighting_mins ||
      Object.values(breakdown ?? {}).some(({ length }) => length) ||
      /<mark/i.test(scene.body_text ?? '') ||
      getShots(project_id).some((shot) => shot.scene_id === id && !isSceneShot(shot, scene)) ||
      getFloorPlans(project_id).some(({ scene_ids }) => scene_ids?.includes(id)) ||
      getMoodboardItems(id).length ||
      hasOwnCast(scene),
  )
}

/** Two people who each take in the same script have its scenes once. */
const idOfNewScene = (
  projectId: string,
  episodeId: string | null,
  { scene_number, heading, body_text }: ParsedScene,
) => freeId(scenes, `scene ${projectId} ${episodeId} ${scene_number} ${heading} ${body_text}`)

export interface ImportedScript {
  episodeId: string | null
  /** Name of the file, or "" for typed text. */
  name: string
  scenes: readonly ParsedScene[]
  /** How the scenes differ from those that are there, if a preview has compared them. */
  revision?: ScriptRevision
}

/**
 * Takes a script into a project: scenes that it changed keep their shots, plans and cast; those that it dropped go, or
 * are marked as omitted where people have worked on them.
 */
export function importScript(projectId: string, script: ImportedScript, step?: Step): void {
  const { episodeId, name } = script
  const revision =
    script.revision && isCurrent(script.revision, scenesOfEpisode(projectId, episodeId))
      ? script.revision
      : compareScript(projectId, episodeId, script.scenes)
  const removed = new Set(revision.removed)
  const scenesBefore = getScenes(projectId)
  inOneStep(() => {
    for (const scene of removed) {
      // A deleted one is marked, too: it comes back where others, without a network, go on working in it.
      if (!scene.is_omitted) updateRecord(scenes, scene.id, { is_omitted: true })
      if (isWorkedOn(scene)) continue
      deleteScene(scene.id)
      removed.delete(scene)
    }
    const episode = episodeId ? getRecord(episodes, episodeId) : undefined
    const order: { id: string; sort_index?: string }[] = []
    const revised = new Map<string, Partial<Scene>>()
    for (const entry of revision.scenes) {
      const id = entry.before?.id ?? idOfNewScene(projectId, episodeId, entry.scene)
      order.push({ id, sort_index: entry.before?.sort_index })
      const fields = revisedFields(entry)
      if (!entry.before) {
        addRecord(scenes, {
          id,
          project_id: projectId,
          scene_number: '',
          heading: '',
          created_at: nowIso(),
          ...(episode && { episode_id: episode.id, episode_number: episode.number }),
          ...fields,
        })
      } else if (fields.scene_number !== undefined) updateScene(id, fields)
      else if (Object.keys(fields).length) revised.set(id, fields)
    }
    patchRecords(scenes, revised)
    followHeadings(projectId, scenesBefore)
    followCast(projectId, episodeId, scenesBefore)
    // An omitted scene stays behind the one that it followed.
    const before = scenesOfEpisode(projectId, episodeId)
    for (const scene of before) {
      if (!removed.has(scene)) continue
      const previous = before
        .slice(0, before.indexOf(scene))
        .findLast(({ id }) => order.some((one) => one.id === id))
      order.splice(previous ? order.findIndex(({ id }) => id === previous.id) + 1 : 0, 0, scene)
    }
    patchRecords(scenes, new Map(keysInOrder(order).map(({ id, sort_index }) => [id, { sort_index }])))
    for (const { id, episode_id } of getScripts(projectId)) {
      if ((episode_id ?? null) === episodeId) updateRecord(scripts, id, { deleted: true, text: '' })
    }
    const { text } = revision
    addRecord(scripts, {
      id: freeId(scripts, `script ${projectId} ${episodeId} ${text}`),
      project_id: projectId,
      episode_id: episodeId,
      name,
      text,
      created_at: nowIso(),
    })
  }, step)
}
