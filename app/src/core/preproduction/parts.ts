import { byPlace, isInEpisode, isMoodboardScene, sceneNumbers } from '@/data/preproduction'
import { characters } from '@/data/records/characters'
import { type Episode, episodes } from '@/data/records/episodes'
import { floorPlanNodes } from '@/data/records/floorPlanNodes'
import { floorPlans } from '@/data/records/floorPlans'
import { moodboardItems } from '@/data/records/moodboardItems'
import { type Scene, scenes } from '@/data/records/scenes'
import { scripts } from '@/data/records/scripts'
import { shots } from '@/data/records/shots'
import { compareTexts } from '@/shared/utils/compareTexts'
import { createPartIndex } from '../records'

const projectOf = ({ project_id }: { project_id: string }) => project_id

type Made = { id: string; created_at?: string }

/** Sorts records in the order in which they were made. */
const byAge = (a: Made, b: Made) =>
  compareTexts(a.created_at ?? '', b.created_at ?? '') || compareTexts(a.id, b.id)

const allScenes = createPartIndex(scenes, { groupOf: projectOf, order: byPlace })
const shotIndex = createPartIndex(shots, { groupOf: projectOf, order: byPlace })
const characterIndex = createPartIndex(characters, { groupOf: projectOf, order: byPlace })
const planIndex = createPartIndex(floorPlans, { groupOf: projectOf, order: byPlace })
const itemIndex = createPartIndex(moodboardItems, { groupOf: ({ scene_id }) => scene_id, order: byPlace })
const nodeIndex = createPartIndex(floorPlanNodes, {
  groupOf: ({ floor_plan_id }) => floor_plan_id,
  order: byAge,
})
const scriptIndex = createPartIndex(scripts, { groupOf: projectOf, order: byAge })
const episodeIndex = createPartIndex(episodes, {
  groupOf: projectOf,
  order: (a, b) =>
    (a.number ?? Number.POSITIVE_INFINITY) - (b.number ?? Number.POSITIVE_INFINITY) || byAge(a, b),
})

/** Scenes without the hidden one that carries the project's moodboard. */
const shownOf = new WeakMap<readonly Scene[], readonly Scene[]>()
function shown(list: readonly Scene[]): readonly Scene[] {
  const known = shownOf.get(list)
  if (known) return known
  const scenesShown = list.some(isMoodboardScene) ? list.filter((scene) => !isMoodboardScene(scene)) : list
  shownOf.set(list, scenesShown)
  return scenesShown
}

/**
 * Each episode has an order of its own, so the episodes come one after the other; what is in none comes last. Keys of
 * different episodes say nothing about each other.
 */
const ordered = new WeakMap<readonly Scene[], { among: readonly Episode[]; scenes: readonly Scene[] }>()
function byEpisode(list: readonly Scene[], among: readonly Episode[]): readonly Scene[] {
  if (!among.length) return list
  const known = ordered.get(list)
  if (known?.among === among) return known.scenes
  const placeOf = (scene: Scene) => {
    const place = among.findIndex((episode) => isInEpisode(scene, episode))
    return place < 0 ? among.length : place
  }
  const places = new Map(list.map((scene) => [scene, placeOf(scene)]))
  const scenes = [...list].sort((one, other) => Number(places.get(one)) - Number(places.get(other)))
  ordered.set(list, { among, scenes })
  return scenes
}

/**
 * What a project's preproduction holds, without what was deleted, each in its order. A hook renders again only when
 * something of that project changed.
 */
export const getScenes = (projectId: string) =>
  byEpisode(shown(allScenes.get(projectId)), episodeIndex.get(projectId))
export const useScenes = (projectId: string) =>
  byEpisode(shown(allScenes.use(projectId)), episodeIndex.use(projectId))
/** What the project's scenes are called where those of all episodes stand together. */
export const getSceneNumbers = (projectId: string) =>
  sceneNumbers(getScenes(projectId), episodeIndex.get(projectId))
/** The hidden scene that carries the moodboard of the whole project. */
export const useProjectMoodboardScene = (projectId: string) => allScenes.use(projectId).find(isMoodboardScene)
export const getShots = shotIndex.get
export const useShots = shotIndex.use
export const findShot = shotIndex.find
export const getCharacters = characterIndex.get
export const useCharacters = characterIndex.use
export const getEpisodes = episodeIndex.get
export const useEpisodes = episodeIndex.use
export const getScripts = scriptIndex.get
export const useScripts = scriptIndex.use
export const getFloorPlans = planIndex.get
export const useFloorPlans = planIndex.use
/** The moodboard of one scene: the hidden scene has that of the project. */
export const getMoodboardItems = itemIndex.get
export const useMoodboardItems = itemIndex.use
/** What stands on one floor plan. All of it together is a long list. */
export const getFloorPlanNodes = nodeIndex.get
export const useFloorPlanNodes = nodeIndex.use
