/*
 * Compares the script's scenes with the cast and names the differences in a notice, with a button
 * that starts the extraction. The comparison yields two lists, which are also joined into one
 * string; closing the notice stores that string for the project, and the notice stays away until
 * the string changes.
 */
import { ScanText } from 'lucide-react'
import { useMemo } from 'react'
import { planCastFromScript } from '@/data/preproduction/cast'
import type { Character } from '@/data/records/characters'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { useSceneNumber } from '../shell/SceneTag'
import { useExtractCharactersFromScript } from './useExtractCharactersFromScript'

/** More names say nothing at a glance. */
const shownNames = 12

interface CastFromScriptNoticeProps {
  projectId: string
  scenes: readonly Scene[]
  characters: readonly Character[]
}

/** Says who is in the script without standing in the cast, or in a scene without being planned for it. */
export function CastFromScriptNotice({ projectId, scenes, characters }: CastFromScriptNoticeProps) {
  const { t } = useTranslation()
  const extract = useExtractCharactersFromScript(projectId)
  const numberOf = useSceneNumber()
  const { missing, unlinked } = useMemo(
    () =>
      planCastFromScript(
        scenes.map((scene) => ({ ...scene, scene_number: numberOf(scene) })),
        characters,
      ),
    [scenes, characters, numberOf],
  )
  const lists = [
    missing.map(({ name }) => name),
    unlinked.map((role) => `${role.name} (${role.scenes.join(', ')})`),
  ]
  // Made from the full lists, not the shortened ones, so a change beyond the twelfth name counts
  // too. Ann and Ben missing and Cem unlinked in scene 3 give "Ann,Ben;Cem (3)".
  const facts = lists.join(';')
  // Who only speaks from off screen is not needed there: that is for people to say, once.
  const [dismissed, setDismissed] = usePersistedState(`preproduction.castFound.${projectId}`, '')
  // With nothing found, facts is still ";", so the lengths have to be checked as well.
  if (!lists.some(({ length }) => length) || dismissed === facts) return null
  // Fifteen names show the first twelve and a count of 3; an empty list gives an empty string,
  // which hides its paragraph below.
  const [newNames = '', scenesDue = ''] = lists.map((names) => {
    const rest = names.length - shownNames
    const shown = names.slice(0, shownNames).join(', ')
    return rest > 0 ? t('cast.andMore', '{names} and {count} more', { names: shown, count: rest }) : shown
  })
  return (
    <Notice
      className="cast-found"
      onClose={() => setDismissed(facts)}
      actions={
        <Button data-edits icon={ScanText} onClick={extract}>
          {t('cast.extract', 'Find characters in the script')}
        </Button>
      }
    >
      {newNames && (
        <p>{t('cast.suggested', 'In the script, not yet in the cast: {names}', { names: newNames })}</p>
      )}
      {scenesDue && (
        <p>{t('cast.unlinked', 'In scenes that don’t name them: {names}', { names: scenesDue })}</p>
      )}
    </Notice>
  )
}
