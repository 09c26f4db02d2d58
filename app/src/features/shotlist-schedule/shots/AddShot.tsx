import { Plus } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { addShot } from '@/core/preproduction'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import type { AddLine } from './shotGroups'
import './AddShot.css'

/** The text of the next shot. The field stays open, so that Enter adds one shot after the other. */
function useNewShot(projectId: string, sceneId: string | null) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const handleSubmit = (event: FormEvent) => {
    event.preventDefault()
    const action_description = text.trim()
    if (!action_description) return
    addShot(
      { project_id: projectId, scene_id: sceneId, action_description },
      { description: t('preproduction.shots.add', 'Add shot') },
    )
    setText('')
  }
  return { text, setText, handleSubmit }
}

/** Adds shots at the end of a scene. */
export function AddShot({ line }: { line: AddLine }) {
  const { t } = useTranslation()
  const { text, setText, handleSubmit } = useNewShot(line.project_id, line.sceneId)
  return (
    <form className="add-shot" onSubmit={handleSubmit}>
      <Plus />
      <input
        value={text}
        tabIndex={-1}
        aria-label={t('preproduction.shots.addTo', 'Add a shot to {scene}', { scene: line.sceneNumber })}
        placeholder={t('preproduction.shots.next', 'What happens next')}
        autoComplete="off"
        onChange={(event) => setText(event.target.value)}
      />
    </form>
  )
}

/** Adds shots on phones, within reach of the thumb. */
export function ShotComposer({
  projectId,
  sceneId,
  sceneNumber,
}: {
  projectId: string
  sceneId: string | null
  sceneNumber: string
}) {
  const { t } = useTranslation()
  const { text, setText, handleSubmit } = useNewShot(projectId, sceneId)
  const label = t('preproduction.shots.addTo', 'Add a shot to {scene}', { scene: sceneNumber })
  return (
    <form className="shot-composer" onSubmit={handleSubmit}>
      <input
        className="ui-field"
        value={text}
        aria-label={label}
        placeholder={label}
        autoComplete="off"
        enterKeyHint="done"
        onChange={(event) => setText(event.target.value)}
      />
      <IconButton
        type="submit"
        variant="primary"
        icon={Plus}
        label={t('preproduction.shots.add', 'Add shot')}
      />
    </form>
  )
}
