import type { Episode } from '@/data/records/episodes'
import type { Scene } from '@/data/records/scenes'
import { splitSceneNumber } from '../sceneNumbers'
import { isInEpisode } from '../scenes'
import type { ShotTableRow } from './shotTable'

/** "2", "E2" and "Folge 02" are numbers; anything else is a name. */
export const episodeNumber = (text: string): number | undefined => {
  const [, digits] = /^\D*(\d+)$/.exec(text.trim()) ?? []
  return digits ? Number(digits) : undefined
}

const sameName = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase()

export const findEpisode = (episodes: readonly Episode[], text: string): Episode | undefined => {
  const number = episodeNumber(text)
  return (
    episodes.find((episode) => number !== undefined && episode.number === number) ??
    episodes.find(({ name }) => sameName(name, text))
  )
}

/** "2/12" is scene 12 of episode 2, but "12.1" is no scene 1 there. */
function numberIn({ number: own }: Episode, text: string): string {
  const { episode, number } = splitSceneNumber(text)
  return episode === own ? number : text.trim()
}

interface Places {
  scenes: readonly Scene[]
  episodes: readonly Episode[]
  /** The episode that is open: shots of a table that names none belong there. */
  open: Episode | null | undefined
}

/**
 * Finds the scene and episode that a row means. Once a table names episodes, a row without one is in none. "2/12" and "12" of
 * episode 2 are one scene, whichever of them the script and the table write.
 */
export function placesOfRows(rows: readonly ShotTableRow[], { scenes, episodes, open }: Places) {
  const isSeries = rows.some(({ episode }) => episode)
  const episodeOf = ({ episode, scene = '' }: ShotTableRow) => {
    if (isSeries) return episode ? findEpisode(episodes, episode) : undefined
    const { episode: number } = splitSceneNumber(scene)
    const named = number === undefined ? undefined : episodes.find((one) => one.number === number)
    return named ?? open ?? undefined
  }
  const groupOf = (scene: Scene) =>
    isSeries || open ? (episodes.find((episode) => isInEpisode(scene, episode))?.id ?? '') : ''
  const latest = scenes.toReversed()
  const byPlace = new Map(latest.map((scene) => [`${groupOf(scene)}/${scene.scene_number}`, scene]))
  const byNumber = new Map(
    latest.flatMap((scene) => {
      const episode = episodes.find((one) => isInEpisode(scene, one))
      return episode ? [[`${episode.id}/${numberIn(episode, scene.scene_number)}`, scene]] : []
    }),
  )
  return {
    episodeOf,
    sceneOf: (row: ShotTableRow): Scene | undefined => {
      const episode = episodeOf(row)
      if (!row.scene || (row.episode && !episode)) return undefined
      const own = byPlace.get(`${episode?.id ?? ''}/${row.scene}`)
      return own ?? (episode && byNumber.get(`${episode.id}/${numberIn(episode, row.scene)}`))
    },
  }
}
