/*
 * Lets the user link scenes to a place and unlink them again, while the parent keeps the list of
 * ids. The combobox offers just the scenes that are not linked yet, and a choice reports the old
 * ids with the new one appended. Pressing a linked scene reports the ids without it. Nothing is
 * stored here, so a change shows once the parent passes new ids.
 */
import { X } from 'lucide-react'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { Combobox } from '@/shared/components'
import { SceneTag, useSceneNumber } from '../shell/SceneTag'

interface LinkedScenesProps {
  scenes: readonly Scene[]
  ids: readonly string[]
  onChange: (ids: string[]) => void
}

/** The scenes that are shot at a place. */
export function LinkedScenes({ scenes, ids, onChange }: LinkedScenesProps) {
  const { t } = useTranslation()
  const numberOf = useSceneNumber()
  // Follows the order of scenes, not of ids: scenes a, b, c with ids [c, a] show a, then c. An id
  // without a scene shows no tag, but it stays in ids and is handed back with the next change.
  const linked = scenes.filter(({ id }) => ids.includes(id))
  return (
    <div className="linked-scenes">
      <Combobox
        label={t('locations.scenes', 'Linked scenes')}
        placeholder={
          scenes.length
            ? t('locations.chooseScenes', 'Choose scenes')
            : t('locations.noScenes', 'There are no scenes yet')
        }
        value={null}
        onChange={(id) => id && onChange([...ids, id])}
        options={scenes
          .filter(({ id }) => !ids.includes(id))
          .map((scene) => ({
            value: scene.id,
            label: [numberOf(scene), scene.heading].filter(Boolean).join(' '),
            keywords: scene.name,
          }))}
      />
      {linked.length > 0 && (
        <ul>
          {linked.map((scene) => (
            <li key={scene.id}>
              <button
                type="button"
                data-edits
                title={scene.heading}
                aria-label={t('locations.unlinkScene', 'Remove scene {number}', { number: numberOf(scene) })}
                onClick={() => onChange(ids.filter((id) => id !== scene.id))}
              >
                <SceneTag scene={scene} />
                <X />
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
