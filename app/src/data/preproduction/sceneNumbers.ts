import type { Episode } from '@/data/records/episodes'
import type { Scene } from '@/data/records/scenes'
import { isInEpisode } from './scenes'

/** Some scripts name the episode with each scene: "2/12", "2.12", "2-12", "2:12" or "S1E2/12". */
const withEpisode = /^(?:(?:S\d{1,2}\s?)?E(?:P\.?)?\s?)?(\d+)\s?[/.:-]\s?([A-Z\d].*)$/i

/** The number of a scene within its episode, and that of the episode where it stands there, too. */
export function splitSceneNumber(text: string): { episode?: number; number: string } {
  const [, episode, number] = withEpisode.exec(text.trim()) ?? []
  return number ? { episode: Number(episode), number } : { number: text.trim() }
}

type Numbered = Pick<Scene, 'scene_number' | 'episode_id' | 'episode_number'>

/** Kept by their episodes, so that an edit of a scene draws no number anew. */
const inSeries = new WeakMap<readonly Episode[], (scene: Numbered) => string>()

const plainNumber = ({ scene_number }: Numbered): string => scene_number

/**
 * What scenes that stand together are called. Where episodes share numbers, "12" doesn't say which scene is meant: "2/12"
 * does. Only for what people read: shots and slates go by the number alone.
 */
export function sceneNumbers(
  scenes: readonly Numbered[],
  episodes: readonly Episode[],
): (scene: Numbered) => string {
  if (!episodes.length) return plainNumber
  const episodeOf = (scene: Numbered) => episodes.find((episode) => isInEpisode(scene, episode))
  const seen = new Map<string, Episode | undefined>()
  const isShared = scenes.some((scene) => {
    const { scene_number: number } = scene
    const episode = episodeOf(scene)
    const isTaken = number && seen.has(number) && seen.get(number) !== episode
    seen.set(number, episode)
    return isTaken
  })
  if (!isShared) return plainNumber
  const known = inSeries.get(episodes)
  if (known) return known
  const numberOf = (scene: Numbered) => {
    const { scene_number: number } = scene
    const episode = episodeOf(scene)?.number
    const isNamed = !number || episode === undefined || splitSceneNumber(number).episode !== undefined
    return isNamed ? number : `${episode}/${number}`
  }
  inSeries.set(episodes, numberOf)
  return numberOf
}
