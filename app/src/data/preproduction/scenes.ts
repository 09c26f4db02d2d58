import type { Episode } from '@/data/records/episodes'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import { compareNames } from '@/shared/utils/compareNames'
import { stableId } from '@/shared/utils/stableId'

/** Heading of the hidden scene that carries the moodboard of the whole project. */
export const PROJECT_MOODBOARD_HEADING = '__PROJECT_MOODBOARD__'

export const isMoodboardScene = ({ heading }: Pick<Scene, 'heading'>): boolean =>
  heading === PROJECT_MOODBOARD_HEADING

/** Two devices that open the moodboard of a project offline make the same scene. */
export const moodboardSceneId = (projectId: string): string => stableId(`${projectId}/moodboard`)

export const newMoodboardScene = (projectId: string): Scene => ({
  id: moodboardSceneId(projectId),
  project_id: projectId,
  scene_number: '0',
  heading: PROJECT_MOODBOARD_HEADING,
  setting: '',
  time_of_day: '',
  body_text: '',
  page_eighths: 0,
})

/** Whether a scene belongs to the open episode. Without one all do. */
export function isInEpisode(
  { episode_id, episode_number }: Pick<Scene, 'episode_id' | 'episode_number'>,
  episode: Episode | null | undefined,
): boolean {
  if (!episode) return true
  return episode_id
    ? episode_id === episode.id
    : episode.number !== undefined && episode_number === episode.number
}

type InScene = Pick<Shot, 'scene_id' | 'scene_number'>

/** Finds the scene of a shot: by its id; by its number only where it has none. */
export function sceneFinder(scenes: readonly Scene[]): (shot: InScene) => Scene | undefined {
  const byId = new Map(scenes.map((scene) => [scene.id, scene]))
  const byNumber = new Map(scenes.toReversed().map((scene) => [scene.scene_number, scene]))
  return ({ scene_id, scene_number }) => {
    if (scene_id) return byId.get(scene_id)
    if (scene_number) return byNumber.get(scene_number)
    return undefined
  }
}

/** What scenes need, in the order in which papers list it. */
export const breakdownCategories = [
  'props',
  'wardrobe',
  'makeup',
  'vehicles',
  'animals',
  'sfx',
  'sound',
  'setDressing',
  'specialEquipment',
  'stunts',
  'extras',
  'notes',
] as const
export type BreakdownCategory = (typeof breakdownCategories)[number]

export interface BreakdownElement {
  name: string
  /** Numbers of the scenes that need it, in their order. */
  scenes: string[]
}

/** Whether somebody has noted what a scene needs that is still in the script. */
export const isBrokenDown = ({
  breakdown = {},
  is_omitted,
}: Pick<Scene, 'breakdown' | 'is_omitted'>): boolean =>
  !is_omitted && breakdownCategories.some((category) => breakdown?.[category]?.length)

/** Each thing once, with the scenes that need it. */
export function buildBreakdownIndex(
  scenes: readonly Pick<Scene, 'scene_number' | 'breakdown'>[],
): Record<BreakdownCategory, BreakdownElement[]> {
  const elementsOf = (category: BreakdownCategory) => {
    const elements = new Map<string, Set<string>>()
    for (const { breakdown, scene_number } of scenes) {
      for (const name of breakdown?.[category] ?? []) {
        const numbers = elements.get(name) ?? new Set()
        elements.set(name, scene_number ? numbers.add(scene_number) : numbers)
      }
    }
    return [...elements]
      .map(([name, numbers]) => ({ name, scenes: [...numbers] }))
      .sort((a, b) => compareNames(a.name, b.name))
  }
  return Object.fromEntries(
    breakdownCategories.map((category) => [category, elementsOf(category)]),
  ) as Record<BreakdownCategory, BreakdownElement[]>
}
