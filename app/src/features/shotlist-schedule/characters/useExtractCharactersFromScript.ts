/*
 * Compares the cues in the scenes' text with the existing cast, then adds the missing characters
 * and links roles to scenes. Both happen in one step, so the undo in the message takes back the
 * whole run.
 */
import { addCharacter, getCharacters, getScenes, updateScene } from '@/core/preproduction'
import { freeId, inOneStep, takeBackStep } from '@/core/records'
import { planCastFromScript } from '@/data/preproduction/cast'
import { characters } from '@/data/records/characters'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Makes a character of everybody who speaks in the script, and puts them into their scenes. */
export function useExtractCharactersFromScript(projectId: string): () => void {
  const { t } = useTranslation()
  return () => {
    // Read on the click, not while rendering, so the plan uses the current records.
    const scenes = getScenes(projectId)
    const { missing, linksOf, hasCues } = planCastFromScript(scenes, getCharacters(projectId))
    const say = (message: string) => showToast({ type: 'info', message, topic: 'preproduction' })
    if (!hasCues) return say(t('cast.noCues', 'No character cues found in the script text.'))
    let linked = 0
    const changes = inOneStep(
      () => {
        // Maps a cue to the id of its new character. It must be complete before the links are
        // made, as they look their ids up here.
        const made = new Map(
          missing.map(({ cue, name }) => {
            // The id is built from project and cue instead of being random.
            const id = freeId(characters, `role ${projectId} ${cue}`)
            return [cue, addCharacter({ id, project_id: projectId, name }).id]
          }),
        )
        for (const { scene, cast_ids, added } of linksOf((cue) => made.get(cue))) {
          updateScene(scene.id, { cast_ids })
          linked += added.length
        }
      },
      { description: t('cast.extract', 'Find characters in the script') },
    )
    // Cues were found, but nothing had to be written.
    if (!changes.length) return say(t('cast.allAdded', 'All script characters are already added.'))
    showToast({
      type: 'success',
      topic: 'preproduction',
      message: t('cast.extracted', 'Added {created} character(s), linked {linked} scene role(s).', {
        created: missing.length,
        linked,
      }),
      action: { label: t('actions.undo', 'Undo'), onClick: () => takeBackStep(changes) },
    })
  }
}
