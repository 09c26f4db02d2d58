import { useMemo } from 'react'
import * as preproduction from '@/core/preproduction'
import { useRecords } from '@/core/records'
import { characters } from '@/data/records/characters'
import { episodes } from '@/data/records/episodes'
import { scenes } from '@/data/records/scenes'
import { shots } from '@/data/records/shots'

const { addScenes, updateScene, deleteScene, addShot, updateShot, addCharacter, updateCharacter } =
  preproduction
const { addEpisode, updateEpisode, deleteEpisode } = preproduction
const operations = {
  addScenes,
  updateScene,
  deleteScene,
  addShot,
  updateShot,
  addCharacter,
  updateCharacter,
  addEpisode,
  updateEpisode,
  deleteEpisode,
}

/**
 * The shot lists of all projects, and what can be done to them. It renders with every change of any of them: screens of
 * one project use `useShots` and its like.
 */
export function useShotlistContext() {
  const lists = {
    scenes: useRecords(scenes),
    shots: useRecords(shots),
    characters: useRecords(characters),
    episodes: useRecords(episodes),
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the lists, one by one
  return useMemo(() => ({ ...lists, ...operations }), Object.values(lists))
}
