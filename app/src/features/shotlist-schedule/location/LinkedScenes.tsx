import { Plus } from 'lucide-react'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { Button, Field, Menu } from '@/shared/components'
import { SceneTag } from '../shell/SceneTag'

interface LinkedScenesProps {
  scenes: readonly Scene[]
  ids: readonly string[]
  onChange: (ids: string[]) => void
}

/** The scenes that are shot at a place. */
export function LinkedScenes({ scenes, ids, onChange }: LinkedScenesProps) {
  const { t } = useTranslation()
  const toggle = (id: string) =>
    onChange(ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id])
  return (
    <Field label={t('locations.scenes', 'Linked scenes')}>
      {(control) => (
        <span className="linked-scenes">
          {scenes
            .filter(({ id }) => ids.includes(id))
            .map((scene) => (
              <SceneTag key={scene.id} scene={scene} />
            ))}
          <Menu
            trigger={
              <Button data-edits {...control} variant="quiet" size="sm" icon={Plus}>
                {t('locations.chooseScenes', 'Choose scenes')}
              </Button>
            }
            items={
              scenes.length
                ? scenes.map((scene) => ({
                    label: `${scene.scene_number} ${scene.heading}`,
                    checked: ids.includes(scene.id),
                    onSelect: () => toggle(scene.id),
                  }))
                : [{ label: t('locations.noScenes', 'There are no scenes yet'), disabled: true }]
            }
          />
        </span>
      )}
    </Field>
  )
}
