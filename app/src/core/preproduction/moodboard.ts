import { isMoodboardScene, keysAfter, newMoodboardScene } from '@/data/preproduction'
import { placesBesideHidden } from '@/data/preproduction/moodboard'
import { type MoodboardItem, moodboardItems } from '@/data/records/moodboardItems'
import { scenes } from '@/data/records/scenes'
import { nowIso } from '@/shared/utils/plain'
import { addRecord, getRecord, inOneStep, patchRecords, type Step, updateRecord } from '../records'
import { getMoodboardItems } from './parts'

/** The hidden scene that carries the board of the whole project. Nobody made it, so there is nothing to undo. */
export function openProjectMoodboard(projectId: string): string {
  const scene = newMoodboardScene(projectId)
  const known = getRecord(scenes, scene.id)
  if (!known) inOneStep(() => addRecord(scenes, { ...scene, created_at: nowIso() }), { isAutomatic: true })
  else if (known.deleted || !isMoodboardScene(known))
    inOneStep(() => updateRecord(scenes, scene.id, { ...scene, deleted: false }), { isAutomatic: true })
  return scene.id
}

export type NewMoodboardItem = Omit<MoodboardItem, 'id'> & { id?: string }

/** Lays things on top of a board. */
export function addMoodboardItems(items: readonly NewMoodboardItem[], step?: Step): MoodboardItem[] {
  const [first] = items
  if (!first) return []
  const all = getMoodboardItems(first.scene_id)
  const keys = keysAfter(all, all.at(-1)?.sort_index, items.length) ?? []
  const added: MoodboardItem[] = []
  inOneStep(() => {
    for (const [index, item] of items.entries())
      added.push(addRecord(moodboardItems, { created_at: nowIso(), sort_index: keys[index], ...item }))
  }, step)
  return added
}

/** Several at once, as a drag moves them. */
export const updateMoodboardItems = (
  patches: ReadonlyMap<string, Partial<Omit<MoodboardItem, 'id'>>>,
  step?: Step,
): void => patchRecords(moodboardItems, patches, step)

/** Brings to light what lies hidden below another thing. Nobody did that, so there is nothing to undo. */
export function partMoodboardItems(sceneId: string): void {
  const places = placesBesideHidden(getMoodboardItems(sceneId))
  if (places.size) updateMoodboardItems(places, { isAutomatic: true })
}
