import { useEpisodes } from '@/core/preproduction'
import type { DayEpisode } from '@/data/records/shootingDays'
import { isRecord } from '@/shared/utils/plain'

interface EpisodeSources {
  dashboardProjectId: string | null | undefined
  selectedEpisodes: readonly unknown[]
}

const isEpisode = (entry: unknown): entry is DayEpisode =>
  isRecord(entry) && typeof entry.id === 'string' && typeof entry.name === 'string'

/** The episodes of the project, and those that were shot on a day; some may exist on that day alone. */
export function useEpisodesForShootingDay({ dashboardProjectId, selectedEpisodes }: EpisodeSources) {
  const episodes = useEpisodes(dashboardProjectId ?? '')
  const available = dashboardProjectId ? episodes.map(({ id, name }) => ({ id, name })) : []
  const selected = selectedEpisodes.filter(isEpisode).map(({ id, name }) => ({ id, name }))
  return {
    available,
    selected,
    freeFormOnly: selected.filter(({ id }) => available.every((episode) => episode.id !== id)),
    primary: selected[0] ?? null,
  }
}
