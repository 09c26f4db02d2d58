import { useLayoutEffect, useMemo } from 'react'
import { useSearchParams } from 'react-router'
import { useEpisodes, useScenes } from '@/core/preproduction'
import { isInEpisode } from '@/data/preproduction'
import type { Episode } from '@/data/records/episodes'
import type { Scene } from '@/data/records/scenes'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { appStorage } from '@/shared/services/settings'
import { type SubTab, subTabs } from '../subTabs'

/** The open sub-tab, as the address names it; the first one when it names none. */
export function useView(): [SubTab | undefined, (id: SubTab['id']) => void] {
  const [view, setView] = useSearchParamsState('view', '', { replace: false })
  return [subTabs.find(({ id }) => id === view) ?? subTabs[0], setView]
}

/**
 * Goes on in the sub-tab that was open last in this project, on this device, unless the address names one. It always names
 * one from then on: back leads to what was seen, not to what is remembered.
 */
export function useLastView(projectId: string): void {
  const [named, name] = useSearchParamsState('view')
  const key = `preproduction.${projectId}`
  useLayoutEffect(() => {
    if (named) appStorage.set(key, named)
    else name(appStorage.get(key) ?? subTabs[0]?.id)
  }, [named, name, key])
}

/** The scene that is open, or "" for all. The moodboard keeps one of its own. */
export function useActiveSceneId(): [string, (id: string | null) => void] {
  const [tab] = useView()
  return useSearchParamsState(tab?.id === 'moodboard' ? 'board' : 'scene')
}

/** The episode that is open, on this device; null for all of them. */
export function useActiveEpisode(projectId: string): [Episode | null, (id: string | null) => void] {
  const [id, setId] = usePersistedState<string | null>(`episode.${projectId}`, null)
  return [useEpisodes(projectId).find((episode) => episode.id === id) ?? null, setId]
}

/** The scenes of the open episode, in their order. */
export function useShownScenes(projectId: string): readonly Scene[] {
  const scenes = useScenes(projectId)
  const [episode] = useActiveEpisode(projectId)
  return useMemo(
    () => (episode ? scenes.filter((scene) => isInEpisode(scene, episode)) : scenes),
    [scenes, episode],
  )
}

/** Leads to a scene in another view; null while that one does not exist. */
export function useOpenView(id: SubTab['id']): ((sceneId?: string) => void) | null {
  const [, setSearch] = useSearchParams()
  if (!subTabs.some((tab) => tab.id === id)) return null
  return (sceneId) =>
    setSearch((query) => {
      query.set('view', id)
      if (sceneId) query.set('scene', sceneId)
      return query
    })
}
